import { type ReactNode, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import { ScrollView } from "@/component/ScrollView";

/** About a phone's width. */
export const PIECE_WIDTH = 396;
const STEP = PIECE_WIDTH / 2;

interface SidewaysProps {
  width: number;
  /** Draws the pieces from `first` up to, but without, `end`: those near the view. */
  children: (first: number, end: number) => ReactNode;
}

/** Scrolls something sideways that can be far too wide to render whole. */
export function Sideways({ width, children }: SidewaysProps) {
  const screen = useWindowDimensions().width;
  const [steps, setSteps] = useState(0);
  const first = Math.max(0, Math.floor(((steps - 1) * STEP) / PIECE_WIDTH));
  const end = Math.ceil(Math.min(width, (steps + 2) * STEP + screen) / PIECE_WIDTH);
  return (
    <ScrollView
      horizontal
      scrollEventThrottle={32}
      onScroll={({ nativeEvent }) => setSteps(Math.floor(nativeEvent.contentOffset.x / STEP))}
    >
      <View style={{ width }}>{children(first, end)}</View>
    </ScrollView>
  );
}
