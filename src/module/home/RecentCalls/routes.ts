import type { RouteEntry } from "../../../core/routeTable";

export const recentCallsRoutes: RouteEntry[] = [
  {
    name: "RecentCallsScreen",
    load: () => import("./RecentCallsScreen").then((file) => file.RecentCallsScreen),
  },
];
