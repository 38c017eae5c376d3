/*
 * Draws choices as joined segments, one of which may be active. It keeps no state: the caller
 * passes `active` and learns of a press through `onPress`. An `active` that is undefined or not
 * among the items selects nothing. The height and the reach are exported so that a button beside
 * the row can match them.
 */
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { type DateTabTheme, DateTabThemeColor } from "./themes";

interface SegmentsProps<Key> {
  items: readonly { key: Key; label: string }[];
  active: Key | undefined;
  look: DateTabTheme;
  onPress: (key: Key) => void;
  style?: StyleProp<ViewStyle>;
}

export const SEGMENT_HEIGHT = 28;
/**
 * The touch size less the drawn height, halved for two sides. A touch size of 44, say, would give
 * (44 - 28) / 2 = 8.
 */
export const SEGMENT_REACH = reach((theme.touch - SEGMENT_HEIGHT) / 2);

/** Periods side by side in one frame. */
export function Segments<Key extends string>({
  items,
  active,
  look,
  ...props
}: SegmentsProps<Key>) {
  const color = DateTabThemeColor[look];
  return (
    <View role="tablist" aria-label="时间范围" style={[styles.row, props.style]}>
      {items.map(({ key, label }, at) => {
        // Position decides the shape and activity the colours. A single item is both first and
        // last, so all its corners are rounded.
        const isActive = key === active;
        return (
          <Pressable
            key={key}
            role="tab"
            aria-selected={isActive}
            style={[styles.target, at > 0 && styles.joined, isActive && styles.above]}
            onPress={() => props.onPress(key)}
          >
            <View
              style={[
                styles.segment,
                at === 0 && styles.first,
                at === items.length - 1 && styles.last,
                { borderColor: isActive ? color.activeTabBorderColor : color.tabBorderColor },
                isActive && { backgroundColor: color.activeTabBackgroundColor },
              ]}
            >
              <Text
                numberOfLines={1}
                style={[
                  styles.label,
                  { color: isActive ? color.activeTabTextColor : color.tabTextColor },
                  isActive && styles.bold,
                ]}
              >
                {label}
              </Text>
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The margin in `joined` has to equal the border's width, or the borders would double or overlap
 * too far. Later siblings are painted over earlier ones, so without `above` the next segment would
 * cover the active one's right border. The equal basis, grow and shrink give segments the same
 * width whatever their labels.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row" },
  target: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: theme.touch,
    width: theme.touch,
    ...SEGMENT_REACH,
  },
  /** Neighbours share one border, that of the active segment. */
  joined: { marginLeft: -1 },
  above: { zIndex: 1 },
  segment: {
    height: SEGMENT_HEIGHT,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
  },
  first: { borderTopLeftRadius: theme.radius.s, borderBottomLeftRadius: theme.radius.s },
  last: { borderTopRightRadius: theme.radius.s, borderBottomRightRadius: theme.radius.s },
  label: { fontSize: theme.font.caption },
  bold: { fontWeight: "700" },
});
