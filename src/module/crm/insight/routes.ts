import type { RouteEntry } from "@/core/routeTable";

declare module "@/core/routeTable" {
  interface RouteParams {
    InsightScreen: undefined;
  }
}

export const InsightRoutes: RouteEntry[] = [
  {
    name: "InsightScreen",
    load: () => import("./InsightScreen").then((file) => file.InsightScreen),
  },
];
