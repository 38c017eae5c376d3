import { useFocusEffect } from "@react-navigation/native";
import { useMemo } from "react";

type Stop = () => void;

/**
 * `useFocusEffect` for a tab's loads. At a return to the tab they begin after the frame that shows
 * it, so that the press is answered first. The first time, and for new `work`, they begin at once.
 */
export function useFocusWork(work: () => Stop | undefined): void {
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

function afterFrame(work: () => Stop | undefined): Stop {
  let stop: Stop | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  // A frame's callback runs before it is drawn.
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(() => {
      stop = work();
    }, 0);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    stop?.();
  };
}
