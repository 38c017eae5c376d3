import { useCallback, useEffect, useState } from "react";
import { LatestLoads } from "../../core/latest";
import { logFailure } from "../../core/log/failure";
import { NavigationService } from "../../core/navigation";
import { toast } from "../../core/toast";
import { RowMessage } from "./formOptions";

/**
 * Loads what a tapped row needs and then opens it. Nothing opens over a screen to which the user
 * has gone meanwhile, and of two taps only the later one opens something.
 */
export function useRowTap() {
  const [loads] = useState(() => new LatestLoads());
  useEffect(() => () => loads.dispose(), [loads]);
  return useCallback(
    async <T>(request: () => Promise<T>, open: (answer: T) => void): Promise<void> => {
      const load = loads.begin();
      const screen = NavigationService.getCurrentRouteKey();
      const isLate = () => load.late || screen !== NavigationService.getCurrentRouteKey();
      try {
        const answer = await request();
        if (!isLate()) open(answer);
      } catch (error) {
        if (error instanceof RowMessage) {
          if (!isLate()) toast.show(error.message, error.seconds);
        } else logFailure("Options of a form row", error);
      }
    },
    [loads],
  );
}
