import { NavigationService, openRoute } from "@/core/navigation/NavigationService";
import type { RouteName, RouteParams } from "@/core/navigation/routeTable";

/**
 * Opens a picker, which answers by calling the parameter of that name, and closes it. A picker that
 * is leaving can still be pressed; its answer would step back from the screen that asked too.
 */
export function openForAnswer<
  N extends RouteName,
  K extends keyof RouteParams[N],
  A extends unknown[],
>(route: N, answerName: K, params: Omit<RouteParams[N], K>, answer: (...given: A) => void): void {
  openRoute(route, {
    ...params,
    [answerName]: (...given: A) => {
      if (NavigationService.getCurrentRouteName() !== route) return;
      answer(...given);
      NavigationService.pop();
    },
  });
}
