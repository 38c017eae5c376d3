import { type RefObject, useRef } from "react";
import type { NativeScrollEvent, ScrollViewProps } from "react-native";
import { distanceToEnd } from "@/component/list/useRefreshable";
import type { MessageListRef } from "./viewport";

export type PullHandlers = Pick<
  ScrollViewProps,
  "onScrollBeginDrag" | "onScrollEndDrag" | "onTouchStart" | "onTouchEnd"
>;

const ENOUGH = 60;
const isAtEnd = (event: NativeScrollEvent) => distanceToEnd(event) <= 1;

/** A pull upwards at the list's lower end. The phone's own control only pulls down from the top. */
export function usePullUp(
  _list: RefObject<MessageListRef | null>,
  onPull: (() => void) | undefined,
): PullHandlers {
  const beganAtEnd = useRef(false);
  const touchedAt = useRef<number>(undefined);
  return {
    onScrollBeginDrag: ({ nativeEvent }) => {
      touchedAt.current = undefined;
      beganAtEnd.current = isAtEnd(nativeEvent);
    },
    onScrollEndDrag: ({ nativeEvent }) => {
      if (beganAtEnd.current && isAtEnd(nativeEvent)) onPull?.();
    },
    // A chat too short to scroll reports no drags, so the touch itself is measured.
    onTouchStart: ({ nativeEvent }) => {
      touchedAt.current = nativeEvent.pageY;
    },
    onTouchEnd: ({ nativeEvent }) => {
      if ((touchedAt.current ?? 0) - nativeEvent.pageY >= ENOUGH) onPull?.();
    },
  };
}
