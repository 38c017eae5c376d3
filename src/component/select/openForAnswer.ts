import { NavigationService, openRoute } from "@/core/navigation/NavigationService";
import type { RouteName, RouteParams } from "@/core/navigation/routeTable";

/**
 * Opens a picker, and closes it when it answers by calling its parameter `answerName`. A picker
 * that is closing can still be pressed; a second answer would also close the screen below.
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
