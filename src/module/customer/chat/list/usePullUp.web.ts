/*
 * Lets a browser user pull up at the list's lower end, by moving the scroll node's parent and
 * calling `onPull` on release after a long enough pull. Without `onPull` nothing is attached.
 */
import { type RefObject, useEffect } from "react";
import type { ScrollViewProps } from "react-native";
import { followPull } from "@/component/list/followPull.web";
import type { MessageListRef } from "./viewport";

export type PullHandlers = Pick<
  ScrollViewProps,
  "onScrollBeginDrag" | "onScrollEndDrag" | "onTouchStart" | "onTouchEnd"
>;

const ENOUGH = 100;
const FARTHEST = 72;

/** A pull upwards at the list's lower end: the list follows the finger or the mouse a little. */
export function usePullUp(
  list: RefObject<MessageListRef | null>,
  onPull: (() => void) | undefined,
): PullHandlers {
  useEffect(() => {
    const area: HTMLElement | undefined = list.current?.getScrollableNode().parentElement;
    if (!area || !onPull) return;
    const lift = (distance: number, transition: string) =>
      Object.assign(area.style, { transition, transform: `translateY(${-distance}px)` });
    return followPull(area, {
      from: "bottom",
      // The list moves half as far as the pull: 100 lifts it by 50, and from 144 on it stays at
      // 72.
      onMove: (distance) => lift(Math.min(distance / 2, FARTHEST), "none"),
      onEnd: (distance) => {
        lift(0, "transform 200ms");
        // Compares the whole pull, not the halved movement.
        if (distance >= ENOUGH) onPull();
      },
    });
  }, [list, onPull]);
  // Empty, as `followPull` does the work; callers can spread it like the phone's handlers.
  return {};
}
