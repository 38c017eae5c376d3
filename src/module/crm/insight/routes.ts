/*
 * Registers InsightScreen, which takes no parameters, and imports the screen's module only when
 * `load` is called.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    InsightScreen: undefined;
  }
}

export const InsightRoutes: RouteEntry[] = [
  {
    name: "InsightScreen",
    load: () => import("./InsightScreen").then((file) => file.InsightScreen),
    beginsAnewDaily: true,
  },
];
