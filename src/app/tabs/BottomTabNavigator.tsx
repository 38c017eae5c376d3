import { createBottomTabNavigator } from "@react-navigation/bottom-tabs";
import { useEffect } from "react";
import { delayInit } from "../../core/log/delayInit";
import { settings } from "../../core/settings";
import { lazyScreen } from "../navigation/lazyScreen";
import { TabBar } from "./TabBar";
import { tabs } from "./tabs";

const Tabs = createBottomTabNavigator();

const screens = tabs.map(({ name, load }) => ({ name, component: lazyScreen(load) }));

/** The first tab is drawn by then, so that the others' code is in nobody's way. */
const QUIET_MS = 500;
const preloadTabs = () => {
  for (const { load } of tabs) load().catch(() => {});
};

/** The three main tabs, and the fourth of the partner's test build. */
export function BottomTabNavigator() {
  useEffect(() => {
    if (!settings.PELMAR_PARTNER_BUILD) delayInit();
    const timer = setTimeout(preloadTabs, QUIET_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <Tabs.Navigator
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <TabBar {...props} />}
    >
      {screens.map((screen) => (
        <Tabs.Screen key={screen.name} {...screen} />
      ))}
    </Tabs.Navigator>
  );
}
