/*
 * Builds a radio group out of tiles, with a labelled row around them. Neither component remembers
 * the choice: the caller passes `selected` to each tile and changes it in `onPress`. It is
 * therefore also the caller who must see to it that no two tiles are selected at once.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ACCENT_FILL, look } from "../../card/look";
import { TaskIcon, type TaskIconName } from "../../TaskIcon";

interface ChoiceTileProps {
  title: string;
  /** What a screen reader says, where the title doesn't say enough. */
  label?: string;
  icon?: TaskIconName;
  /**
   * A second line under the title; an empty one takes no room.
   */
  note?: string;
  selected: boolean;
  disabled: boolean;
  testID?: string | undefined;
  onPress: () => void;
}

/** A row of equal tiles, of which one can be chosen. */
export const ChoiceTiles = ({ label, children }: { label: string; children: ReactNode }) => (
  <View role="radiogroup" aria-label={label} style={styles.row}>
    {children}
  </View>
);

export function ChoiceTile({ title, icon, note, selected, disabled, ...props }: ChoiceTileProps) {
  // Colours the icon and the title. The note takes it only when the tile is selected, and
  // otherwise keeps the colour of `look.note`.
  const color = selected ? theme.color.accent : theme.color.text;
  return (
    <Pressable
      role="radio"
      testID={props.testID}
      aria-label={props.label ?? title}
      aria-checked={selected}
      disabled={disabled}
      style={({ pressed }) => [
        styles.tile,
        selected && styles.selected,
        (pressed || disabled) && look.pressed,
      ]}
      onPress={props.onPress}
    >
      {icon && <TaskIcon name={icon} size={20} color={color} />}
      <Text style={[styles.title, { color }]}>{title}</Text>
      {note ? <Text style={[look.note, selected && { color }]}>{note}</Text> : null}
    </Pressable>
  );
}

/**
 * A tile has its border from the start, only transparent, so selecting it recolours 1 point of
 * edge and moves nothing. `flex: 1` gives the tiles equal widths.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: theme.space.s },
  tile: {
    flex: 1,
    minHeight: 64,
    alignItems: "center",
    justifyContent: "center",
    gap: 3,
    borderWidth: 1,
    borderColor: "transparent",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  selected: { borderColor: theme.color.accent, backgroundColor: ACCENT_FILL },
  title: { fontSize: theme.font.body },
});
