/*
 * Draws one choice as a tappable chip and keeps no state of its own: the owner passes `chosen` and
 * has to change it after `onPress`, or the chip looks as before. The role follows `isMulti`, so
 * that screen readers announce a check box or a radio button.
 */
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";
import { Text } from "../Text";

interface ChipProps {
  text: string;
  chosen: boolean;
  /** Several can be chosen. */
  isMulti?: boolean | undefined;
  /** For a cell of fixed width: a long name gets a smaller font. */
  isCell?: boolean;
  /**
   * Applied after the chosen look, so it can override that frame and background; only the pressed
   * opacity comes later.
   */
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
}

/**
 * In a cell, a name of 5 characters keeps font size 12, and one of 6 gets 10. Two such lines take
 * 2 × 13 = 26, within the chip's minimum height of 30.
 */
const LONG_NAME = 5;

/** One choice of several; the chosen one is framed. */
export function Chip({ text, chosen, isMulti, isCell, style, onPress }: ChipProps) {
  return (
    <Pressable
      role={isMulti ? "checkbox" : "radio"}
      aria-checked={chosen}
      hitSlop={4}
      style={({ pressed }) => [
        styles.chip,
        chosen && styles.chosen,
        style,
        pressed && styles.pressed,
      ]}
      onPress={onPress}
    >
      <Text
        numberOfLines={isCell ? 2 : 1}
        style={[
          styles.text,
          isCell && text.length > LONG_NAME && styles.long,
          chosen && styles.active,
        ]}
      >
        {text}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexGrow: 1,
    minHeight: 30,
    paddingHorizontal: 4,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.bgF7,
    backgroundColor: colors.bgF7,
  },
  chosen: { borderColor: colors.businessActive, backgroundColor: colors.bgWhite },
  pressed: { opacity: 0.6 },
  text: { fontSize: 12, textAlign: "center", color: colors.fontBase },
  long: { fontSize: 10, lineHeight: 13 },
  active: { color: colors.businessActive },
});
