/*
 * Lets a grid cell be dragged by its handle and works out at which index it lands. The pan
 * handlers and the animated offset are made once and kept, while a ref gives them the newest
 * props. A release and a termination end a drag in the same way, through the drop handler.
 */
import { useRef, useState } from "react";
import {
  Animated,
  type LayoutChangeEvent,
  PanResponder,
  type PanResponderGestureState,
} from "react-native";
import { clamp } from "@/core/numbers/clamp";

export const COLUMNS = 3;

interface Place {
  index: number;
  count: number;
}

/** The index in the grid at which a cell of that size is dropped. */
export function dropIndex(
  { index, count }: Place,
  moved: { dx: number; dy: number },
  cell: { width: number; height: number },
): number {
  // Example with 8 cells of 100 by 100: index 4, moved by dx 60 and dy -90, gives 1 column and -1
  // row, so 4 + 1 - 3 = 2.
  const columns = Math.round(moved.dx / Math.max(1, cell.width));
  const rows = Math.round(moved.dy / Math.max(1, cell.height));
  return clamp(index + columns + COLUMNS * rows, 0, count - 1);
}

interface Dragged extends Place {
  disabled: boolean;
  onDrop: (target: number) => void;
}

/** Lets a cell follow the finger that holds its handle. */
export function useCellDrag(dragged: Dragged) {
  const latest = useRef(dragged);
  // The handlers below come from the first render, so without this they would keep calling the
  // first `onDrop` with the first index.
  latest.current = dragged;
  const [isDragging, setIsDragging] = useState(false);

  const [drag] = useState(() => {
    const offset = new Animated.ValueXY();
    let cell = { width: 1, height: 1 };
    const drop = (_: unknown, moved: PanResponderGestureState) => {
      // The offset goes back to zero before `onDrop`, so that a moved cell isn't also shifted from
      // its new place.
      offset.setValue({ x: 0, y: 0 });
      setIsDragging(false);
      latest.current.onDrop(dropIndex(latest.current, moved, cell));
    };
    const { panHandlers } = PanResponder.create({
      onStartShouldSetPanResponder: () => !latest.current.disabled,
      // Otherwise the page around it could take the gesture over, to scroll.
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: () => setIsDragging(true),
      onPanResponderMove: (_, { dx, dy }) => offset.setValue({ x: dx, y: dy }),
      onPanResponderRelease: drop,
      onPanResponderTerminate: drop,
    });
    const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
      cell = nativeEvent.layout;
    };
    return { panHandlers, onLayout, transform: offset.getTranslateTransform() };
  });

  return { ...drag, isDragging };
}
