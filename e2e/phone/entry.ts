import "@/app/index";
import { LogBox } from "react-native";
import { mainRoutes } from "@/app/navigation/routes";
import { tabs } from "@/app/tabs/tabs";
import { NavigationService, openRoute } from "@/core/navigation/NavigationService";
import type { UnderTest } from "./underTest";

const underTest: UnderTest = {
  tabs: tabs.map(({ name }) => name),
  async loadRoutes() {
    const routes = [...tabs, ...mainRoutes];
    for (const { load } of routes) await load();
    return routes.map(({ name }) => name);
  },
  loadCrashReporter: () => import("@/core/platform/crashReporter"),
  open: openRoute,
  back: NavigationService.pop,
  currentRoute: NavigationService.getCurrentRouteName,
};

// Its messages would cover the app.
LogBox.ignoreAllLogs();

// The app as the phone starts it, with a way in for the test.
Object.assign(globalThis, { underTest });
