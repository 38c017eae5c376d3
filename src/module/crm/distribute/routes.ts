/*
 * Adds the three distribution screens to the route table, with the parameters each one takes and a
 * loader that imports its module on demand.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    BusinessFollowDistributeScreen: undefined;
    ClientFollowDistributeScreen: undefined;
    DistributeBusinessScreen: {
      /** The selection, which goes to the server as it is. */
      batchParams: Record<string, unknown>;
      /**
       * If absent, the form keeps its current mode, which is "business" at first.
       */
      pageFromType?: "business" | "client" | "openSea";
      /**
       * Must be a real day in the app's date format; anything else is replaced by today.
       */
      deadLine?: string;
      /**
       * Called after the server has accepted the batch, and not after a failure.
       */
      onDistributeSuccess?: () => void;
    };
  }
}

export const distributeRoutes: RouteEntry[] = [
  {
    name: "BusinessFollowDistributeScreen",
    load: () =>
      import("./BusinessFollowDistributeScreen").then(
        (file) => file.BusinessFollowDistributeScreen,
      ),
  },
  {
    name: "DistributeBusinessScreen",
    load: () => import("./DistributeBusinessScreen").then((file) => file.DistributeBusinessScreen),
  },
  {
    name: "ClientFollowDistributeScreen",
    load: () =>
      import("./ClientFollowDistributeScreen").then((file) => file.ClientFollowDistributeScreen),
  },
];
