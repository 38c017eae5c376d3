/*
 * Makes the query screen reachable as a route that takes no parameters and whose module is
 * imported only when `load` is called.
 */
import { QUILLON_QUERY_SCREEN } from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    QuillonQueryScreen: undefined;
  }
}

export const queryRoute: RouteEntry = {
  name: QUILLON_QUERY_SCREEN,
  load: () => import("./screen/QuillonQueryScreen").then((file) => file.QuillonQueryScreen),
};
