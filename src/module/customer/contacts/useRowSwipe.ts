import { useLayoutEffect, useRef, useState } from "react";
import type Swipeable from "react-native-gesture-handler/Swipeable";
import type { Id } from "@/core/answer";
import type { SwipeHandle } from "./CustomersTabStore";

/** Whether a row's swipe action shows, and what a press on the row means meanwhile. */
export function useRowSwipe(contactId: Id | undefined, onOpen: (swipe: SwipeHandle) => void) {
  const ref = useRef<Swipeable>(null);
  const state = useRef<"closed" | "moving" | "open">("closed");
  const [handle] = useState<SwipeHandle>(() => ({
    close() {
      if (state.current !== "closed") ref.current?.close();
    },
  }));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the list gives the row to another contact
  useLayoutEffect(() => {
    if (state.current !== "closed") ref.current?.reset();
    state.current = "closed";
  }, [contactId]);

  const becomes = (next: typeof state.current) => () => {
    state.current = next;
  };
  return {
    close: handle.close,
    /** With a mouse, the end of a swipe also presses what it began on. */
    unlessSwiped: (press: () => void) => () => {
      if (state.current === "closed") press();
      else if (state.current === "open") handle.close();
    },
    swipeableProps: {
      ref,
      onSwipeableOpenStartDrag: becomes("moving"),
      onSwipeableCloseStartDrag: becomes("moving"),
      onSwipeableWillOpen: () => onOpen(handle),
      onSwipeableOpen: becomes("open"),
      onSwipeableWillClose: becomes("moving"),
      onSwipeableClose: becomes("closed"),
    },
  };
}
