import { type RefObject, useEffect } from "react";
import type { Animated, ViewStyle } from "react-native";
import type { ScrollView } from "../ScrollView";

/** A browser scrolls before it tells the script, so what the script moved back would tremble. */
const STICKY = { position: "sticky", left: 0 } as unknown as ViewStyle;

export function useHeldInView(
  scroller: RefObject<ScrollView | null>,
  _offset: Animated.Value,
): Animated.WithAnimatedValue<ViewStyle> {
  useEffect(() => {
    const outer: HTMLElement | undefined = scroller.current?.getScrollableNode();
    // To show a focused cell the browser scrolls the box that cuts it off, pinned cells and all.
    const passOn = ({ target }: Event) => {
      const inner = target as HTMLElement;
      if (!outer || inner === outer || inner.scrollLeft === 0) return;
      outer.scrollLeft += inner.scrollLeft;
      inner.scrollLeft = 0;
    };
    outer?.addEventListener("scroll", passOn, true);
    return () => outer?.removeEventListener("scroll", passOn, true);
  }, [scroller]);
  return STICKY;
}
