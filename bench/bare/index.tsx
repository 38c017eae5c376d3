/*
 * Registers an app with three tabs inside a native stack, where two MobX stores feed FlashLists.
 * The first list shows thirty rows made in memory, and the contact list starts empty and posts for
 * its rows on focus. Both stores live at module level, so their rows outlast a screen, and
 * `observer` redraws a list when its store changes.
 */
import { createBottomTabNavigator } from "@react-navigation/bottom-tabs";
import { NavigationContainer, useFocusEffect } from "@react-navigation/native";
import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { FlashList } from "@shopify/flash-list";
import { makeAutoObservable, runInAction } from "mobx";
import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { AppRegistry, Image, Platform, Text, View } from "react-native";

/**
 * What any app made with these libraries costs before it does anything: a short list, a text, and
 * twenty rows from the server. `npm run bench` measures the real app beside it.
 */
class Friends {
  rows = Array.from({ length: 30 }, (_, index) => ({
    id: String(index),
    name: `好友${index + 1}`,
  }));

  constructor() {
    makeAutoObservable(this);
  }
}

const friends = new Friends();

/**
 * `slice()` reads the whole observable array while the observer renders, so a change to the rows
 * redraws the screen, and the list gets a plain array.
 */
const ListScreen = observer(() => (
  <FlashList
    data={friends.rows.slice()}
    keyExtractor={(row) => row.id}
    renderItem={({ item }) => (
      <View style={{ padding: 16 }}>
        <Text>{item.name}</Text>
      </View>
    )}
  />
));

const OtherScreen = () => <Text>第二页</Text>;

interface Contact {
  wxContactId: string;
  name: string;
  avatar: string;
  lastDate: string;
}

class Contacts {
  rows: Contact[] = [];

  constructor() {
    makeAutoObservable(this);
  }

  async load() {
    // The page's own query string goes along with the request, so whatever the app was opened with
    // reaches the server too.
    const address = `/workphone/api/workphone/tab/customers/list${location.search}`;
    const answer = await fetch(address, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      body: JSON.stringify({ tab: "wx", filter: "bound", sort: "lastContactDesc", pageSize: 20 }),
    });
    const { data } = await answer.json();
    // Code after an `await` no longer runs inside the action that `makeAutoObservable` made of
    // `load`, so this assignment needs an action of its own.
    runInAction(() => {
      this.rows = data.list;
    });
  }
}

const contacts = new Contacts();

const ContactsScreen = observer(() => {
  // The empty dependency list keeps the effect the same function between renders. With a new one
  // each time, loading would set the rows, redraw the screen and load again without end. `void`
  // drops the promise, because an effect may return only a cleanup function.
  useFocusEffect(useCallback(() => void contacts.load(), []));
  return (
    <FlashList
      data={contacts.rows}
      keyExtractor={(row) => row.wxContactId}
      renderItem={({ item }) => (
        <View style={{ flexDirection: "row", padding: 16 }}>
          <Image source={{ uri: item.avatar }} style={{ width: 44, height: 44 }} />
          <View>
            <Text>{item.name}</Text>
            <Text>上次联系：{item.lastDate}</Text>
          </View>
        </View>
      )}
    />
  );
});

const Tabs = createBottomTabNavigator();
const Stack = createNativeStackNavigator();

const TabScreens = () => (
  <Tabs.Navigator screenOptions={{ headerShown: false }}>
    <Tabs.Screen name="First" component={ListScreen} options={{ title: "待办" }} />
    <Tabs.Screen name="Second" component={OtherScreen} options={{ title: "数据" }} />
    <Tabs.Screen name="Third" component={ContactsScreen} options={{ title: "客户" }} />
  </Tabs.Navigator>
);

const Bare = () => (
  <NavigationContainer>
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      <Stack.Screen name="Tabs" component={TabScreens} />
    </Stack.Navigator>
  </NavigationContainer>
);

AppRegistry.registerComponent("main", () => Bare);
if (Platform.OS === "web") {
  AppRegistry.runApplication("main", { rootTag: document.getElementById("root") });
}
