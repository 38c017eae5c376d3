/*
 * Gathers the routes of the features into one list for the logged-in stack. `MainStack` turns each
 * entry of `mainRoutes` into a screen, and `allRouterNames` is derived from the same list, so a
 * route added here can be opened by in-app links as well. The names have to be unique, because a
 * navigator refuses two screens with the same name. The list is built once, when the module loads;
 * later changes of the settings don't reach it.
 */
import { departmentRoute, pickerRoutes } from "@/component/select/routes";
import { WEB_SCREEN } from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";
import { settings } from "@/core/settings/settings";
import { AIChatRoutes } from "@/module/AI/routes";
import { recentCallsRoutes } from "@/module/calls/routes";
import { analysisRoutes } from "@/module/crm/analysis/routes";
import { assetCheckRoute, assetRoutes } from "@/module/crm/assets/routes";
import { distributeRoutes } from "@/module/crm/distribute/routes";
import { FormalCustomerRoutes } from "@/module/crm/formal/routes";
import { InsightRoutes } from "@/module/crm/insight/routes";
import { performanceRoutes } from "@/module/crm/performance/routes";
import { SearchRoutes } from "@/module/crm/search/routes";
import {
  addReviewRoute,
  problemTableRoute,
  resignationRoute,
  reviewListRoute,
  taskFinishRoute,
  taskProgressRoute,
} from "@/module/crm/staff/routes";
import { businessAnalysisRoute, coreIndexListRoute } from "@/module/crm/statistics/routes";
import { bindingRoutes } from "@/module/customer/binding/routes";
import { chatRecordRoute } from "@/module/customer/chat/routes";
import { friendDetailRoute } from "@/module/customer/detail/routes";
import { relatedGroupsRoute } from "@/module/customer/groups/routes";
import { dataRoutes, wxStatsRoute } from "@/module/data/routes";
import { shopInspectionRoute } from "@/module/home/inspection/routes";
import { homeRoute, legacyHomeRoute } from "@/module/home/workbench/routes";
import { momentsRoutes } from "@/module/moments/routes";
import { queryRoute } from "@/module/query/routes";
import { TodoRoutes } from "@/module/task/todo/routes";
import { pelmarRoute } from "@/partner/routes";
import type { WebScreenParams } from "../web/webScreenParams";

/**
 * Adds the routes that no feature declares to the shared `RouteParams` interface, so that their
 * names and parameters are type-checked too. `undefined` means that a route takes no parameters,
 * and in a union that they may be left out.
 */
declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    AuthStack: { screen: keyof RouteParams } | undefined;
    AuthLoadingScreen: undefined;
    LoginScreen: undefined;
    ManagementLoginGuideScreen: undefined;
    MainStack: undefined;
    MainTabs: { screen: "TabTask" | "TabData" | "TabCustomers" | "TabPelmar" } | undefined;
    WebScreen: WebScreenParams;
  }
}

/**
 * Used by the logged-out stack too, which takes `load` and `options` from here but not `getId`.
 */
export const webRoute: RouteEntry<"WebScreen"> = {
  name: WEB_SCREEN,
  // The import inside the function keeps the web screen's code from loading before the screen is
  // first needed.
  load: () => import("../web/WebScreen").then((file) => file.WebScreen),
  options: { gestureEnabled: false },
  // The address identifies the screen: two different pages can lie on the stack together, while
  // opening the same one again doesn't add a second copy. Without parameters the id is the text
  // "undefined", so all such screens count as one.
  getId: ({ params }) => String(params?.url),
};

/** The workbench and the screens that grew up around it. */
const workbenchRoutes: RouteEntry[] = [
  legacyHomeRoute,
  wxStatsRoute,
  homeRoute,
  ...recentCallsRoutes,
  ...pickerRoutes,
  businessAnalysisRoute,
  taskProgressRoute,
  shopInspectionRoute,
  assetCheckRoute,
  ...performanceRoutes,
  ...distributeRoutes,
  problemTableRoute,
  reviewListRoute,
  departmentRoute,
  ...analysisRoutes,
  resignationRoute,
  addReviewRoute,
  ...assetRoutes,
  coreIndexListRoute,
  taskFinishRoute,
];

/** Every route of the logged-in stack except the tabs, in the order in which features came. */
export const mainRoutes: RouteEntry[] = [
  ...(settings.PELMAR_TEST_BUILD ? [pelmarRoute] : []),
  queryRoute,
  ...workbenchRoutes,
  ...SearchRoutes,
  ...FormalCustomerRoutes,
  ...AIChatRoutes,
  ...InsightRoutes,
  ...TodoRoutes,
  webRoute,
  friendDetailRoute,
  relatedGroupsRoute,
  ...dataRoutes,
  ...bindingRoutes,
  chatRecordRoute,
  ...momentsRoutes,
];

/** The names that in-app links may open. */
export const allRouterNames: string[] = mainRoutes.map((route) => route.name);
