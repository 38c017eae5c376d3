import { type RefObject, useEffect } from "react";
import type { Animated, ViewStyle } from "react-native";
import type { ScrollView } from "../ScrollView";

/** A browser scrolls before it notifies the script, so a table moved by script would jitter. */
const STICKY = { position: "sticky", left: 0 } as unknown as ViewStyle;

export function useHeldInView(
  scroller: RefObject<ScrollView | null>,
  _offset: Animated.Value,
): Animated.WithAnimatedValue<ViewStyle> {
  useEffect(() => {
    const outer: HTMLElement | undefined = scroller.current?.getScrollableNode();
    // To reveal a focused cell, the browser scrolls the inner box that clips it, pinned cells
    // included. That scroll has to go to the outer view.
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
