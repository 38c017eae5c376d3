import { createBottomTabNavigator } from "@react-navigation/bottom-tabs";
import { useEffect } from "react";
import { delayInit } from "../../core/log/delayInit";
import { settings } from "../../core/settings";
import { TabBar } from "./TabBar";
import { tabs } from "./tabs";

const Tabs = createBottomTabNavigator();

/** The three main tabs, and the fourth of the partner's test build. */
export function BottomTabNavigator() {
  useEffect(() => {
    if (!settings.PELMAR_PARTNER_BUILD) delayInit();
  }, []);
  return (
    <Tabs.Navigator
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <TabBar {...props} />}
    >
      {tabs.map((tab) => (
        <Tabs.Screen key={tab.name} name={tab.name} component={tab.screen} />
      ))}
    </Tabs.Navigator>
  );
}
