import { useFocusEffect } from "@react-navigation/native";
import { useMemo } from "react";
import { afterFrame } from "@/core/async/afterFrame";

/**
 * `useFocusEffect` for a tab's loads. At a return to the tab they begin after the frame that shows
 * it, so that the press is answered first. The first time, and for new `work`, they begin at once.
 */
export function useFocusWork(work: () => (() => void) | undefined): void {
  const effect = useMemo(() => {
    let isReturn = false;
    return () => {
      if (isReturn) return afterFrame(work);
      isReturn = true;
      return work();
    };
  }, [work]);
  useFocusEffect(effect);
}
