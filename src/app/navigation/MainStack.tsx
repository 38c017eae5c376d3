import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { observer } from "mobx-react-lite";
import { MAIN_TABS } from "@/core/navigation/routeNames";
import { CommonStore } from "@/session/commonStore";
import { getBusinessIdentityKey } from "@/session/identity";
import { BottomTabNavigator } from "../tabs/BottomTabNavigator";
import { mainRoutes } from "./routes";
import { stackLook, tabsLayout } from "./stackLook";
import { stackScreen } from "./stackScreen";

const Stack = createNativeStackNavigator();

const screens = mainRoutes.map(stackScreen);

/**
 * Everything after login. Another business identity starts it anew at the tabs, so that no screen
 * keeps what belongs to the previous one; other changes of the user leave it as it is.
 */
export const MainStack = observer(() => (
  <Stack.Navigator {...stackLook}>
    <Stack.Group navigationKey={getBusinessIdentityKey(CommonStore.user)}>
      <Stack.Screen name={MAIN_TABS} component={BottomTabNavigator} layout={tabsLayout} />
      {screens.map((screen) => (
        <Stack.Screen key={screen.name} {...screen} />
      ))}
    </Stack.Group>
  </Stack.Navigator>
));
