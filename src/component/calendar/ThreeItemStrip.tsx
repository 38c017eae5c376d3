/*
 * Draws periods as pills between two arrows. The strips for weeks, months and years pass in what
 * differs: the mode, the label, the width of the pill and the opacity. `useStrip` turns the mode
 * and the other props into the items, the offset of the chosen one and two actions. An arrow calls
 * `turn` with -1 or 1, and a pill hands its item to `press`.
 */
import { Pressable, type StyleProp, StyleSheet, type TextStyle, View } from "react-native";
import { gradient } from "@/core/platform/gradient";
import { gradientColors } from "../button/LinearGradientButton";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { theme } from "../theme";
import type { StripMode } from "./period";
import { type StripItem, type StripProps, useStrip } from "./useStrip";

interface ThreeItemStripProps extends StripProps {
  mode: StripMode;
  label: (item: StripItem) => string;
  pillWidth: number;
  /** Opacity of periods that are neither chosen nor current. */
  faded: number;
  textStyle?: StyleProp<TextStyle>;
  /** White text without a background. */
  transparent?: boolean;
}

/** Three periods side by side between two arrows. */
export function ThreeItemStrip({
  mode,
  label,
  transparent = false,
  ...props
}: ThreeItemStripProps) {
  const { items, selected, turn, press } = useStrip(mode, props);
  // Shared by the arrows and the labels. The chosen label is white in either look, because its
  // style comes later in the list.
  const color = transparent ? "#fff" : theme.color.textSecondary;
  return (
    <View style={[styles.strip, !transparent && styles.filled]}>
      <Arrow name="left" label="上一页" color={color} onPress={() => turn(-1)} />
      {items.map((item) => {
        // Being chosen comes before being current: the chosen label takes the white text and the
        // caller's `textStyle`, even at offset 0. Otherwise the current period at offset 0 is
        // bold, and the rest are faded.
        const isSelected = item.offset === selected;
        return (
          <Pressable
            key={item.offset}
            role="button"
            aria-selected={isSelected}
            style={({ pressed }) => [styles.item, pressed && styles.pressed]}
            onPress={() => press(item)}
          >
            <View style={[styles.pill, { width: props.pillWidth }, isSelected && CHOSEN]}>
              <Text
                numberOfLines={1}
                style={[
                  styles.text,
                  { color },
                  isSelected
                    ? [styles.selectedText, props.textStyle]
                    : item.offset === 0
                      ? styles.current
                      : { opacity: props.faded },
                ]}
              >
                {label(item)}
              </Text>
            </View>
          </Pressable>
        );
      })}
      <Arrow name="right" label="下一页" color={color} onPress={() => turn(1)} />
    </View>
  );
}

interface ArrowProps {
  name: "left" | "right";
  label: string;
  color: string;
  onPress: () => void;
}

const Arrow = ({ name, label, color, onPress }: ArrowProps) => (
  <Pressable
    role="button"
    aria-label={label}
    style={({ pressed }) => [styles.arrow, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Icon name={name} color={color} />
  </Pressable>
);

/**
 * Built once, when the module loads. It may stand below the component because it is read only
 * during rendering. The transparent look uses this fill for the chosen pill too.
 */
const CHOSEN = gradient(gradientColors.business);

/**
 * Items and arrows stretch to the strip's 60, so a press beside the pill of 30 counts as well.
 * `maxWidth` keeps a pill inside its item on a narrow screen, where the label is cut to one line.
 */
const styles = StyleSheet.create({
  strip: { height: 60, flexDirection: "row", alignItems: "stretch" },
  filled: {
    backgroundColor: theme.color.surface,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  arrow: { width: 44, alignItems: "center", justifyContent: "center" },
  item: { flex: 1, alignItems: "center", justifyContent: "center" },
  pill: {
    maxWidth: "100%",
    height: 30,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 15,
  },
  text: { fontSize: theme.font.subhead, fontVariant: ["tabular-nums"] },
  selectedText: { color: "#fff" },
  current: { fontWeight: "bold" },
  pressed: { opacity: 0.5 },
});
