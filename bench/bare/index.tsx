import { createBottomTabNavigator } from "@react-navigation/bottom-tabs";
import { NavigationContainer } from "@react-navigation/native";
import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { FlashList } from "@shopify/flash-list";
import { makeAutoObservable } from "mobx";
import { observer } from "mobx-react-lite";
import { AppRegistry, Platform, Text, View } from "react-native";

/**
 * What any app made with these libraries costs before it does anything: two tabs and a short
 * list. `npm run bench` measures the real app beside it.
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

const Tabs = createBottomTabNavigator();
const Stack = createNativeStackNavigator();

const TabScreens = () => (
  <Tabs.Navigator screenOptions={{ headerShown: false }}>
    <Tabs.Screen name="First" component={ListScreen} options={{ title: "待办" }} />
    <Tabs.Screen name="Second" component={OtherScreen} options={{ title: "数据" }} />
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
