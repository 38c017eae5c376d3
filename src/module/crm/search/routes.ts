import type { RouteEntry } from "@/core/navigation/routeTable";
import type { IFilterData } from "../taskEnums";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    SearchScreen:
      | {
          placeholder?: string;
          /** Ignored: the screen always searches customers. */
          searchApi?: string;
          /** Set by the home screen; also ignored. */
          searchAll?: boolean;
          /** Overrides the fields of every request. */
          searchProps?: IFilterData;
          /** Without it a result can't be pressed. */
          onClickCell?: (row: Record<string, unknown>) => void;
        }
      | undefined;
  }
}

export const SearchRoutes: RouteEntry[] = [
  {
    name: "SearchScreen",
    load: () => import("./SearchScreen").then((file) => file.SearchScreen),
  },
];
