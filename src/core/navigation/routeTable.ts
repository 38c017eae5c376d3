import type {
  NativeStackNavigationOptions,
  NativeStackNavigationProp,
} from "@react-navigation/native-stack";
import type { FunctionComponent } from "react";

/**
 * Screens of the company's wider CRM that this app asks for and doesn't have. The navigator passes
 * over a request for one of them: nothing opens, and the screen on top stays.
 */
export type UnregisteredRoute =
  | "AddShopInspectionScreen"
  | "BusinessDetailScreen"
  | "BusinessListScreen"
  | "ContactListScreen"
  | "DeletedContactsScreen"
  | "FloorPlanMapScreen"
  | "FollowListScreen"
  | "FormListScreen"
  | "HandoverBusinessScreen"
  | "NewCustomerStatScreen"
  | "NewProductRecommendScreen"
  | "PrivateSeaListScreen"
  | "RechargeInfoScreen"
  | "RestockRecommendScreen"
  | "ScanScreen"
  | "ShareBusinessScreen"
  | "ShopManagementScanScreen"
  | "StallListScreen"
  | "StatisticScreen"
  | "TaskProgressListScreen";

/**
 * The parameters of every route, by its name. A feature adds its own in its `routes.ts`; a wrong
 * name or parameter then doesn't compile, wherever it is written:
 *
 *     declare module "@/core/navigation/routeTable" {
 *       interface RouteParams {
 *         MetricDetailScreen: { metricType: MetricType; baseDate?: string };
 *         RecentCallsScreen: undefined;
 *       }
 *     }
 */
export interface RouteParams extends Record<UnregisteredRoute, object | undefined> {}

export type RouteName = keyof RouteParams;

/** A route's name with its parameters, which can be left out if the route works without them. */
export type RouteTarget = {
  [N in RouteName]: undefined extends RouteParams[N]
    ? [name: N, params?: RouteParams[N]]
    : [name: N, params: RouteParams[N]];
}[RouteName];

export type ScreenNavigation = NativeStackNavigationProp<{ [N in RouteName]: RouteParams[N] }>;

type OwnParams<N extends RouteName> = [RouteParams[N]] extends [undefined]
  ? object
  : NonNullable<RouteParams[N]>;

/**
 * Parameters as a screen gets them. Links and company pages can open any route, with strings or
 * with nothing, so a screen checks its parameters once, when it opens.
 */
export type GivenParams<N extends RouteName> = { [K in keyof OwnParams<N>]?: unknown };

export interface ScreenProps<N extends RouteName, Params = GivenParams<N>> {
  navigation: ScreenNavigation;
  route: { key: string; name: N; params: Params };
}

interface Route<N extends RouteName> {
  name: N;
  load: () => Promise<FunctionComponent<ScreenProps<N, Partial<OwnParams<N>>>>>;
  options?: NativeStackNavigationOptions;
  /**
   * For reports, where the user enters nothing that could be lost: on a new day the screen starts
   * afresh on return.
   */
  beginsAnewDaily?: true;
  /** Parameters with another id open another screen, not the one that is already in the stack. */
  getId?: (opened: { params?: GivenParams<N> | undefined }) => string | undefined;
}

/** A route as a feature offers it. Its screen is loaded when it is first opened. */
export type RouteEntry<Name extends RouteName = RouteName> = { [N in Name]: Route<N> }[Name];

/** `getId` for a screen that reads its parameters once: other parameters open another screen. */
export const byParams = ({ params }: { params?: object | undefined }): string =>
  JSON.stringify(params ?? {});

/** Loads a screen with any props: for the navigators, which only pass them on. */
export type ScreenLoader = () => Promise<FunctionComponent<never>>;
