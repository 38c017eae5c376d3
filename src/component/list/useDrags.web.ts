/*
 * Turns touch moves and vertical wheel turns into the begin and end of a drag, and returns the
 * handlers for the scrolling view to carry. `dragged` holds the view while a drag lasts, so
 * repeated moves raise one start, and an end without a start raises nothing.
 */
import { type TouchEvent, useEffect, useRef, type WheelEvent } from "react";
import type { GestureResponderEvent, ScrollViewProps } from "react-native";

export type Drags = Pick<ScrollViewProps, "onScrollBeginDrag" | "onScrollEndDrag" | "onTouchEnd">;
type DragEvent = Parameters<NonNullable<Drags["onScrollBeginDrag"]>>[0];

/** A mouse wheel isn't released: its drag ends with a pause. */
const WHEEL_PAUSE_MS = 150;

/** The browser has no such events: touch moves and the mouse wheel raise them here. */
export function useDrags(drags: Drags): Drags {
  // Lets the wheel's timer call the handlers of the newest render, not of the one that set it.
  const latest = useRef(drags);
  latest.current = drags;
  const dragged = useRef<HTMLElement>(undefined);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  const move = (view: HTMLElement) => {
    // Cleared before the early return, so that a further wheel turn, or a touch taking over,
    // postpones the end.
    clearTimeout(pause.current);
    if (dragged.current) return;
    dragged.current = view;
    latest.current.onScrollBeginDrag?.(eventOf(view));
  };
  const end = () => {
    const view = dragged.current;
    dragged.current = undefined;
    if (view) latest.current.onScrollEndDrag?.(eventOf(view));
  };

  const props = {
    onWheel: ({ currentTarget, deltaX, deltaY }: WheelEvent<HTMLElement>) => {
      if (Math.abs(deltaY) <= Math.abs(deltaX)) return;
      move(currentTarget);
      pause.current = setTimeout(end, WHEEL_PAUSE_MS);
    },
    onTouchMove: ({ currentTarget }: TouchEvent<HTMLElement>) => move(currentTarget),
    onTouchCancel: end,
    // The drag ends before the caller's own `onTouchEnd` runs.
    onTouchEnd: (event: GestureResponderEvent) => {
      end();
      latest.current.onTouchEnd?.(event);
    },
  };
  return props;
}

const eventOf = (view: HTMLElement) =>
  ({
    nativeEvent: {
      contentOffset: { x: view.scrollLeft, y: view.scrollTop },
      contentSize: { width: view.scrollWidth, height: view.scrollHeight },
      layoutMeasurement: { width: view.offsetWidth, height: view.offsetHeight },
    },
  }) as DragEvent;
