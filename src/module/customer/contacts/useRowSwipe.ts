import { useLayoutEffect, useRef, useState } from "react";
import type Swipeable from "react-native-gesture-handler/Swipeable";
import type { Id } from "@/core/reading/answer";
import type { SwipeHandle } from "./CustomersTabStore";

/** Whether a row is swiped, from the first movement until it has closed again. */
export function useRowSwipe(contactId: Id | undefined, onOpen: (swipe: SwipeHandle) => void) {
  const ref = useRef<Swipeable>(null);
  const isSwiped = useRef(false);
  const [handle] = useState<SwipeHandle>(() => ({
    close() {
      if (isSwiped.current) ref.current?.close();
    },
  }));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the list gives the row to another contact
  useLayoutEffect(() => {
    if (isSwiped.current) ref.current?.reset();
    isSwiped.current = false;
  }, [contactId]);

  return {
    close: handle.close,
    /**
     * `Swipeable` itself closes an open row that is tapped. With a mouse, the end of a swipe also
     * presses what it began on: that must neither act nor close the row.
     */
    unlessSwiped: (press: () => void) => () => {
      if (!isSwiped.current) press();
    },
    swipeableProps: {
      ref,
      onSwipeableOpenStartDrag() {
        isSwiped.current = true;
      },
      onSwipeableWillOpen() {
        isSwiped.current = true;
        onOpen(handle);
      },
      onSwipeableClose() {
        isSwiped.current = false;
      },
    },
  };
}
