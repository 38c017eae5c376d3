declare module "@/core/routeTable" {
  interface RouteParams {
    BusinessFollowDistributeScreen: undefined;
    ClientFollowDistributeScreen: undefined;
    DistributeBusinessScreen: {
      /** The selection, which goes to the server as it is. */
      batchParams: Record<string, unknown>;
      pageFromType?: "business" | "client" | "openSea";
      deadLine?: string;
      onDistributeSuccess?: () => void;
    };
  }
}

export {};
