import type {
  NavigationContainerRef,
  NavigationState,
  ParamListBase,
} from "@react-navigation/native";
import { CommonActions, StackActions } from "@react-navigation/routers";
import { AUTH_ROUTES, AUTH_STACK } from "./routeNames";
import type { RouteTarget } from "./routeTable";

type Container = NavigationContainerRef<ParamListBase>;

/** Holds the navigation container while it is mounted. */
export const navigationRef: { current: Container | null } = { current: null };

let lastRouteName = "";
let ready = false;

/**
 * Navigation by route name, for code that has no screen's navigation object. Without a container
 * every operation does nothing.
 */
export const NavigationService = {
  /** Returns to the route if it is already in the stack, and merges `params` into its own. */
  navigate: (...[name, params]: RouteTarget): void => openRoute(name, params),
  push(...[name, params]: RouteTarget): void {
    navigationRef.current?.dispatch(StackActions.push(name, params));
  },
  pop(): void {
    if (navigationRef.current?.canGoBack()) navigationRef.current.dispatch(StackActions.pop());
  },
  popToTop(): void {
    if (navigationRef.current?.canGoBack()) navigationRef.current.dispatch(StackActions.popToTop());
  },
  replace(...[name, params]: RouteTarget): void {
    navigationRef.current?.dispatch(StackActions.replace(name, params));
  },
  reset(...[name, params]: RouteTarget): void {
    navigationRef.current?.dispatch(CommonActions.reset({ index: 0, routes: [{ name, params }] }));
  },
  getCurrentRouteName: (): string | undefined => navigationRef.current?.getCurrentRoute()?.name,
  /** The key of the screen on top: it stays the same while that very screen is shown. */
  getCurrentRouteKey: (): string | undefined => navigationRef.current?.getCurrentRoute()?.key,
  getLastRouteName: (): string => lastRouteName,
  setLastRouteName(name: string): void {
    lastRouteName = name;
  },
  markReady(): void {
    ready = true;
  },
  isReady: (): boolean => ready && navigationRef.current !== null,
};

/**
 * `navigate` for a name that comes from outside: from a link, a company page or the simulated
 * phone. The logged-out routes can also be opened while logged in, when their stack isn't mounted.
 */
export function openRoute(name: string, params?: object): void {
  const isLoggedOut = Object.values<string>(AUTH_ROUTES).includes(name);
  const [target, own] = isLoggedOut ? [AUTH_STACK, { screen: name, params }] : [name, params];
  navigationRef.current?.dispatch(
    CommonActions.navigate(target, withPop(own), { pop: true, merge: true }),
  );
}

/**
 * Adds the options of `navigate` to each level of nested screens: otherwise a nested screen would
 * be opened again instead of returned to.
 */
function withPop(params: object | undefined): object | undefined {
  if (!params || !("screen" in params)) return params;
  const nested = params as { screen: string; params?: object };
  return { pop: true, merge: true, ...nested, params: withPop(nested.params) };
}

/** Route keys from the root down to the screen on top; undefined without a container. */
export function routesOnTop(): string[] | undefined {
  const keysOf = (state: Partial<NavigationState> | undefined): string[] => {
    const route = state?.routes?.[state.index ?? state.routes.length - 1];
    return route ? [route.key, ...keysOf(route.state as NavigationState | undefined)] : [];
  };
  return navigationRef.current ? keysOf(navigationRef.current.getRootState()) : undefined;
}

/** Whether the screen with that route key is still somewhere in the navigation state. */
export function isRouteMounted(key: string): boolean {
  const contains = (state: Partial<NavigationState> | undefined): boolean =>
    state?.routes?.some(
      (route) => route.key === key || contains(route.state as NavigationState | undefined),
    ) ?? false;
  return contains(navigationRef.current?.getRootState());
}
