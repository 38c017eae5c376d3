/*
 * Registers the recent calls screen with a loader that imports its module when called.
 */
import type { RouteEntry } from "@/core/routeTable";

declare module "@/core/routeTable" {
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
