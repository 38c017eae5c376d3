/*
 * Draws a pressable label, the name of the current choice and a down arrow, and leaves the
 * choosing to `onPress`.
 */
import { Pressable, StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { Icon } from "../Icon";
import { Text } from "../Text";

interface SelectOptionComponentProps {
  title: string;
  name?: string | undefined;
  onPress: () => void;
}

/** A label with the current choice; on a tap, the screen asks for another. */
export function SelectOptionComponent({ title, name, onPress }: SelectOptionComponentProps) {
  // `||` rather than `??` makes an empty name count as no choice, just like undefined. With the
  // title "部门" and the name "", the box shows a grey "请选择" and the accessible label reads "部门
  // 请选择".
  return (
    <Pressable
      role="button"
      aria-label={`${title} ${name || "请选择"}`}
      style={styles.option}
      onPress={onPress}
    >
      <Text style={styles.title}>{title}</Text>
      <Text numberOfLines={1} style={[styles.name, !name && styles.empty]}>
        {name || "请选择"}
      </Text>
      <Icon name="down" size={12} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  option: { height: 44, flexDirection: "row", alignItems: "center", flexShrink: 1 },
  title: { fontSize: 13, color: colors.fontLabel, marginRight: 8 },
  name: {
    minWidth: 72,
    maxWidth: 120,
    marginRight: 4,
    paddingHorizontal: 8,
    paddingVertical: 6,
    overflow: "hidden",
    borderRadius: 4,
    fontSize: 13,
    color: colors.fontBase,
    backgroundColor: colors.bgF7,
  },
  empty: { color: colors.fontGray },
});
