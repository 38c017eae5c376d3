/*
 * Draws a row of equally wide buttons that act as a radio group. It doesn't remember the choice: a
 * press reports the key, and the fill moves only when the parent passes a new chosen key.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { look } from "./look";

interface ChoicesProps<Key> {
  /**
   * Shown in this order. The keys also serve as React keys, so they must differ.
   */
  items: [key: Key, label: string][];
  /**
   * A key that isn't among the items leaves every button unfilled.
   */
  chosen: Key;
  /** Also for the one that is chosen already. */
  onPress: (key: Key) => void;
}

/** Buttons that share a row; the chosen one is filled. */
export function Choices<Key extends string>({ items, chosen, onPress }: ChoicesProps<Key>) {
  return (
    <View role="radiogroup" style={styles.row}>
      {items.map(([key, label]) => (
        <Pressable
          key={key}
          role="radio"
          aria-checked={key === chosen}
          style={({ pressed }) => [styles.reach, pressed && look.pressed]}
          onPress={() => onPress(key)}
        >
          <View style={[styles.button, key === chosen && styles.chosen]}>
            <Text style={[styles.label, key === chosen && styles.chosenLabel]}>{label}</Text>
          </View>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * The area that takes the press is theme.touch high, while the visible button is 34 high; its
 * radius of 17 is half of that, which rounds the ends fully.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: theme.space.s, paddingHorizontal: theme.space.m },
  reach: { flex: 1, height: theme.touch, justifyContent: "center" },
  button: {
    height: 34,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 17,
    backgroundColor: theme.color.inset,
  },
  chosen: { backgroundColor: colors.main },
  label: { fontSize: theme.font.body, color: colors.fontLabel },
  chosenLabel: { fontWeight: "700", color: colors.fontWhite },
});
