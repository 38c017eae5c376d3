/*
 * Registers the inspection settings screen, which takes no parameters, with a loader that imports
 * its module when called.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    ShopInspectionManageScreen: undefined;
  }
}

export const shopInspectionRoute: RouteEntry = {
  name: "ShopInspectionManageScreen",
  load: () =>
    import("./ShopInspectionManageScreen").then((file) => file.ShopInspectionManageScreen),
};
