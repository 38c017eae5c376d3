import type { RouteEntry } from "@/core/navigation/routeTable";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    HomeScreen: undefined;
    HomePageScreen: undefined;
  }
}

export const legacyHomeRoute: RouteEntry = {
  name: "HomeScreen",
  load: () => import("./LegacyHomeRedirectScreen").then((file) => file.LegacyHomeRedirectScreen),
};

export const homeRoute: RouteEntry = {
  name: "HomePageScreen",
  load: () => import("./HomeScreen").then((file) => file.HomeScreen),
  beginsAnewDaily: true,
};
