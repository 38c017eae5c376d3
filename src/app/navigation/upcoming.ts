import type { RouteEntry } from "@/core/routeTable";

type UpcomingRoute = "HomePageScreen" | "HomeScreen" | "ShopInspectionManageScreen";

declare module "@/core/routeTable" {
  /** Until a feature declares its own. */
  interface RouteParams extends Record<UpcomingRoute, object | undefined> {}
}

/** A route whose feature is still to come: an empty view under its name. */
export const upcoming = (name: UpcomingRoute, options?: RouteEntry["options"]) =>
  ({
    name,
    load: () => import("./UpcomingScreen").then((file) => file.UpcomingScreen),
    options,
  }) as RouteEntry;
