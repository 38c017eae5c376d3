import type { RouteEntry } from "@/core/navigation/routeTable";
import type { IFilterData } from "../taskEnums";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    SearchScreen:
      | {
          placeholder?: string;
          /** The screen searches customers whatever this says. */
          searchApi?: string;
          /** The home says so; it changes nothing either. */
          searchAll?: boolean;
          /** Laid over the fields of every request. */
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
