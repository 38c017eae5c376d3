import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    TodoListScreen: undefined;
  }
}

/** No control of the app opens it; links and company pages can. */
export const TodoRoutes: RouteEntry[] = [
  {
    name: "TodoListScreen",
    load: () => import("./TodoListScreen").then((file) => file.TodoListScreen),
    beginsAnewDaily: true,
  },
];
