import { METRIC_DETAIL_SCREEN } from "../../core/routeNames";
import type { RouteEntry } from "../../core/routeTable";

export const dataRoutes: RouteEntry[] = [
  {
    name: METRIC_DETAIL_SCREEN,
    load: () => import("./detail/MetricDetailScreen").then((file) => file.MetricDetailScreen),
  },
];
