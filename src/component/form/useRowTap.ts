import { useCallback } from "react";
import { LatestLoads } from "@/core/async/latest";
import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { overlays } from "../overlay/overlays";
import { useOwned } from "../useOwned";
import { RowMessage } from "./formOptions";

/**
 * Loads what a tapped row needs and then opens it. An answer is dropped if the user has moved to
 * another screen or sheet meanwhile, or has tapped the row again.
 */
export function useRowTap() {
  const loads = useOwned(() => new LatestLoads());
  return useCallback(
    async <T>(request: () => Promise<T>, open: (answer: T) => void): Promise<void> => {
      const load = loads.begin();
      const screen = NavigationService.getCurrentRouteKey();
      const sheet = overlays.layers.at(-1);
      const isLate = () =>
        load.late ||
        screen !== NavigationService.getCurrentRouteKey() ||
        sheet !== overlays.layers.at(-1);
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
