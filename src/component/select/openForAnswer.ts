import { NavigationService } from "../../core/navigation";

/**
 * Opens a picker, which answers by calling the parameter of that name, and closes it. A picker that
 * is leaving can still be pressed; its answer would step back from the screen that asked too.
 */
export function openForAnswer<A extends unknown[]>(
  route: string,
  answerName: string,
  params: object,
  answer: (...given: A) => void,
): void {
  NavigationService.navigate(route, {
    ...params,
    [answerName]: (...given: A) => {
      if (NavigationService.getCurrentRouteName() !== route) return;
      answer(...given);
      NavigationService.pop();
    },
  });
}
