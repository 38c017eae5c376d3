/*
 * Lists the module's screens for the route table and adds their parameters to the shared
 * RouteParams type. A screen's code is imported only when its load function is called.
 */
import { METRIC_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { MetricType } from "@/session/api/bff/metrics";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    MetricDetailScreen: { metricType: MetricType; baseDate?: string };
    WxStatsScreen: undefined;
  }
}

export const dataRoutes: RouteEntry[] = [
  {
    name: METRIC_DETAIL_SCREEN,
    load: () => import("./detail/MetricDetailScreen").then((file) => file.MetricDetailScreen),
  },
];

export const wxStatsRoute: RouteEntry = {
  name: "WxStatsScreen",
  load: () => import("./wxStats/WxStatsScreen").then((file) => file.WxStatsScreen),
  beginsAnewDaily: true,
};
