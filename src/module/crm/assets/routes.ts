/*
 * Registers the asset screens by name and declares the params that each one takes. Screens load
 * through a dynamic import, so their code is fetched only when a route is needed.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";
import { type Id, isRecord } from "@/core/reading/answer";

/**
 * Merges into the interface of the route table, which gives ScreenProps and its users the types of
 * these params.
 */
declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    DigitalAssetsScreen: {
      rowData: { id?: Id; cycleId?: Id; checkStatus?: number };
      submitCallback?: () => void;
    };
    AssetsManageScreen: { tabState?: number; filterData?: Record<string, unknown> } | undefined;
    AddAssetTransferScreen: { onSuccess?: () => void } | undefined;
    ApprovalDetailScreen: { id: Id; bizType?: number; submitCallback?: () => void };
  }
}

export const assetCheckRoute: RouteEntry = {
  name: "DigitalAssetsScreen",
  load: () => import("./check/DigitalAssetsScreen").then((file) => file.DigitalAssetsScreen),
  // Checks the params at run time despite their type, and gives no id without row data. As text,
  // the ids 7 and "7" name the same screen.
  getId: ({ params }) => (isRecord(params?.rowData) ? String(params.rowData.id) : undefined),
};

export const assetRoutes: RouteEntry[] = [
  {
    name: "AssetsManageScreen",
    load: () => import("./mine/AssetsManageScreen").then((file) => file.AssetsManageScreen),
  },
  {
    name: "AddAssetTransferScreen",
    load: () =>
      import("./handOver/AddAssetTransferScreen").then((file) => file.AddAssetTransferScreen),
  },
  {
    name: "ApprovalDetailScreen",
    load: () => import("./approval/ApprovalDetailScreen").then((file) => file.ApprovalDetailScreen),
    // Requests with different ids count as different screens.
    getId: ({ params }) => String(params?.id),
  },
];
