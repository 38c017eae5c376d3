import type { RouteEntry } from "@/core/routeTable";

type UpcomingRoute =
  | "AddAssetTransferScreen"
  | "ApprovalDetailScreen"
  | "AssetsManageScreen"
  | "CustomerCityDistributionScreen"
  | "DepPerformanceListScreen"
  | "DigitalAssetsScreen"
  | "FormalDetailScreen"
  | "HomePageScreen"
  | "HomeScreen"
  | "InsightScreen"
  | "MarketStateListScreen"
  | "PerformanceDetailListScreen"
  | "PersonalPerformanceScreen"
  | "PotentialAnalysisListScreen"
  | "ProductSellListScreen"
  | "ShopInspectionManageScreen"
  | "StaffAnalysisDetailListScreen"
  | "StaffPerformanceListScreen";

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
