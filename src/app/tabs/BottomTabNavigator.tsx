import { createBottomTabNavigator } from "@react-navigation/bottom-tabs";
import { type ReactNode, useEffect } from "react";
import { lazyScreen } from "@/component/lazyScreen";
import { delayInit } from "@/core/async/delayInit";
import { TAB_CUSTOMERS } from "@/core/navigation/routeNames";
import { settings } from "@/core/settings/settings";
import type { MyCustomersScreenProps } from "@/module/customer/contacts/MyCustomersScreen";
import { TabBar } from "./TabBar";
import { tabs } from "./tabs";

const Tabs = createBottomTabNavigator();

const screens = tabs.map(({ name, load }) => ({ name, Screen: lazyScreen(load) }));

/** By then the first screen is loaded and being read, so preparing the others disturbs nobody. */
const QUIET_MS = 1500;

/** The three main tabs, and the fourth of the partner's test build. */
export function BottomTabNavigator({ requestCustomers, onPartnerLogout }: MyCustomersScreenProps) {
  useEffect(() => {
    if (!settings.PELMAR_PARTNER_BUILD) delayInit();
  }, []);
  const partnerProps = { requestCustomers, onPartnerLogout };
  return (
    <Tabs.Navigator
      screenOptions={{ headerShown: false }}
      tabBar={(props) => <TabBar {...props} />}
      layout={(props) => <PreparedTabs {...props} />}
    >
      {screens.map(({ name, Screen }) => (
        <Tabs.Screen key={name} name={name}>
          {(props) => <Screen {...props} {...(name === TAB_CUSTOMERS && partnerProps)} />}
        </Tabs.Screen>
      ))}
    </Tabs.Navigator>
  );
}

interface PreparedTabsProps {
  navigation: { preload(name: string): void };
  children: ReactNode;
}

/**
 * Draws the tabs before their first visit, so that a press shows them at once. A tab therefore loads
 * its data, and counts as used, when it gains focus and not when it is mounted.
 */
function PreparedTabs({ navigation, children }: PreparedTabsProps) {
  useEffect(() => {
    const timer = setTimeout(() => {
      for (const { name } of tabs) navigation.preload(name);
    }, QUIET_MS);
    return () => clearTimeout(timer);
  }, [navigation]);
  return children;
}
