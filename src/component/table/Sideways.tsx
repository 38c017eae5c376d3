import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { Animated, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { useNativeDriver } from "@/core/platform/animation";
import type { ScrollView } from "../ScrollView";
import { useHeldInView } from "./useHeldInView";

const Shift = createContext<Animated.WithAnimatedValue<number>>(0);

interface SidewaysProps {
  contentWidth: number;
  /** The visible width; 0 until it is known. */
  width: number;
  /** A new value scrolls back to the left edge. */
  resetOn: unknown;
  fills: boolean;
  children: ReactNode;
}

/**
 * Scrolls a table sideways. The scroll view only provides the offset: the table itself is held in
 * view, and each row moves its unpinned cells. So there is one list, a pinned cell is part of its
 * row, and the list's footer, empty view and refresh spinner stay in the middle of the screen.
 */
export function Sideways({ contentWidth, width, resetOn, fills, children }: SidewaysProps) {
  const scroller = useRef<ScrollView>(null);
  const [offset] = useState(() => new Animated.Value(0));
  const { shift, onScroll } = useMemo(
    () => ({
      shift: Animated.multiply(offset, -1),
      onScroll: Animated.event([{ nativeEvent: { contentOffset: { x: offset } } }], {
        useNativeDriver,
      }),
    }),
    [offset],
  );
  const heldInView = useHeldInView(scroller, offset);

  // biome-ignore lint/correctness/useExhaustiveDependencies: `resetOn` is only a trigger
  useEffect(() => {
    scroller.current?.scrollTo({ x: 0, animated: false });
  }, [resetOn]);

  return (
    <Animated.ScrollView
      ref={scroller}
      horizontal
      keyboardShouldPersistTaps="handled"
      nestedScrollEnabled
      bounces={false}
      overScrollMode="never"
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={onScroll}
      style={fills ? styles.filling : styles.inline}
      contentContainerStyle={{ width: Math.max(contentWidth, width) }}
    >
      <Animated.View style={[styles.window, { width: width || contentWidth }, heldInView]}>
        <Shift.Provider value={shift}>{children}</Shift.Provider>
      </Animated.View>
    </Animated.ScrollView>
  );
}

interface CellsProps {
  pinned: number;
  /** Hides what passes under the pinned cells. */
  background: string;
  children: ReactNode[];
}

/** The cells of one row; the first `pinned` ones stay in place. */
export function Cells({ pinned, background, children }: CellsProps) {
  const translateX = useContext(Shift);
  if (pinned === 0) return children;
  return (
    <>
      <View style={[styles.cells, styles.pinned, { backgroundColor: background }]}>
        {children.slice(0, pinned)}
      </View>
      <Animated.View style={[styles.cells, { transform: [{ translateX }] }]}>
        {children.slice(pinned)}
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  inline: { flexGrow: 0 },
  window: { overflow: "hidden" },
  cells: { flexDirection: "row" },
  /** The line shows that a figure beside it may be partly hidden. */
  pinned: { zIndex: 1, boxShadow: `1px 0 0 ${colors.lineEB}` },
});
