/*
 * Draws a horizontal separator as a line or as empty space.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";

interface DividerLineHProps {
  height?: number;
  transparent?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A hairline by default; if transparent, just a gap. */
export function DividerLineH({ height, transparent = false, style }: DividerLineHProps) {
  // Later styles win: `transparent` and `height` override `style`. Comparing with `undefined` lets
  // a `height` of 0 count.
  return (
    <View
      style={[
        styles.line,
        style,
        transparent && styles.transparent,
        height !== undefined && { height },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  line: { height: StyleSheet.hairlineWidth, backgroundColor: colors.bgE5 },
  transparent: { backgroundColor: colors.transparent },
});
