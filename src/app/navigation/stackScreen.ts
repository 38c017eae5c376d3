import { lazyScreen } from "@/component/lazyScreen";
import type { RouteEntry } from "@/core/navigation/routeTable";

/** A feature's route as the props of a stack's `Screen`. */
export const stackScreen = ({ load, ...route }: RouteEntry) => ({
  ...route,
  component: lazyScreen(load),
  // Links and company pages can open any route, also without the parameters that it expects.
  initialParams: {},
});
