/*
 * Connects three picker screens to the navigator: the declaration gives each route name its
 * parameter type, and each entry's `load` fetches the screen's module on demand. The screen
 * modules are otherwise imported for their types alone, which leaves no trace at run time.
 */
import {
  DEPARTMENT_SCREEN,
  DICT_DATA_SELECT_VIEW,
  SEARCH_LIST_VIEW,
} from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { DepartmentRoute } from "./DepartmentScreen";
import type { DictDataSelectRoute } from "./DictDataSelectView";
import type { SearchListRoute } from "./SearchListView";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    DictDataSelectView: DictDataSelectRoute;
    SearchListView: SearchListRoute;
    DepartmentScreen: DepartmentRoute;
  }
}

/** Pages that pick dictionary values, staff and markets for another screen. */
export const pickerRoutes: RouteEntry[] = [
  {
    name: DICT_DATA_SELECT_VIEW,
    load: () => import("./DictDataSelectView").then((file) => file.DictDataSelectView),
  },
  {
    name: SEARCH_LIST_VIEW,
    load: () => import("./SearchListView").then((file) => file.SearchListView),
  },
];

/**
 * Not part of `pickerRoutes`, so it has to be registered separately.
 */
export const departmentRoute: RouteEntry = {
  name: DEPARTMENT_SCREEN,
  load: () => import("./DepartmentScreen").then((file) => file.DepartmentScreen),
};
