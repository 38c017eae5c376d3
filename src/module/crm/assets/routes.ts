import type { Id } from "@/core/answer";

declare module "@/core/routeTable" {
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
