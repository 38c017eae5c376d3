import { QUILLON_QUERY_SCREEN } from "@/core/routeNames";
import type { RouteEntry } from "@/core/routeTable";

declare module "@/core/routeTable" {
  interface RouteParams {
    QuillonQueryScreen: undefined;
  }
}

export const queryRoute: RouteEntry = {
  name: QUILLON_QUERY_SCREEN,
  load: () => import("./screen/QuillonQueryScreen").then((file) => file.QuillonQueryScreen),
};
