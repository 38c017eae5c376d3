/*
 * Adds the recent calls screen to the route table: it takes no params, and its code is imported
 * when `load` runs.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    RecentCallsScreen: undefined;
  }
}

export const recentCallsRoutes: RouteEntry[] = [
  {
    name: "RecentCallsScreen",
    load: () => import("./RecentCallsScreen").then((file) => file.RecentCallsScreen),
  },
];
