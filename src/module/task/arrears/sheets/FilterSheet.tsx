/*
 * Provides the parts that the arrears filters are built from: a sheet frame, a confirm button and
 * a radio row. None of them holds state. A picker passes in what is selected, gets the presses
 * back, and makes the confirm button usable by handing it a handler.
 */
import { Pressable, StyleSheet } from "react-native";
import { Button } from "@/component/button/Button";
import { Sheet, type SheetProps } from "@/component/overlay/Sheet";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ACCENT_FILL, look } from "../../card/look";

/** The frame of the three filters. Nothing is lost by closing one, so the backdrop does that too. */
export const FilterSheet = ({ style, ...props }: SheetProps) => (
  <Sheet maskClosable style={[styles.sheet, style]} {...props} />
);

/** Disabled without a handler. */
export const ConfirmButton = ({ onPress }: { onPress: (() => void) | undefined }) => (
  <Button
    look="filled"
    text="确定"
    disabled={!onPress}
    textStyle={styles.confirm}
    onPress={onPress}
  />
);

/**
 * Draws the selection it is given, so the check mark moves only when the caller passes a new
 * `isSelected`. The text is held to one line and takes the free width, which keeps the mark at the
 * far end.
 */
export function OptionRow(props: { text: string; isSelected: boolean; onPress(): void }) {
  const { text, isSelected, onPress } = props;
  return (
    <Pressable
      role="radio"
      aria-label={text}
      aria-checked={isSelected}
      style={({ pressed }) => [styles.row, isSelected && styles.selected, pressed && look.pressed]}
      onPress={onPress}
    >
      <Text numberOfLines={1} style={[styles.text, isSelected && styles.marked]}>
        {text}
      </Text>
      {isSelected && <Text style={styles.marked}>✓</Text>}
    </Pressable>
  );
}

/**
 * Later entries of a style array win: a caller's `style` can replace the 70% here, and `marked`
 * recolours `text`.
 */
const styles = StyleSheet.create({
  sheet: { maxHeight: "70%" },
  confirm: { fontSize: theme.font.base, fontWeight: "700" },
  row: {
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.s,
    paddingHorizontal: theme.space.m,
    borderRadius: theme.radius.m,
  },
  selected: { backgroundColor: ACCENT_FILL },
  text: { flex: 1, fontSize: theme.font.base, color: theme.color.text },
  marked: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.accent },
});
