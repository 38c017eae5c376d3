import type { RouteEntry } from "@/core/routeTable";

declare module "@/core/routeTable" {
  interface RouteParams {
    ShopInspectionManageScreen: undefined;
  }
}

export const shopInspectionRoute: RouteEntry = {
  name: "ShopInspectionManageScreen",
  load: () =>
    import("./ShopInspectionManageScreen").then((file) => file.ShopInspectionManageScreen),
};
