import { useRef } from "react";
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface DialKeyProps {
  name: string;
  letters: string;
  onType: (key: string) => void;
  /** Its size. */
  style?: StyleProp<ViewStyle>;
}

/** The press event of a touch comes at most this long after the touch has ended. */
const PRESS_AFTER_TOUCH_MS = 500;

/**
 * Types on touch: when two thumbs overlap, only one of them gets a press event. Mice, keyboards and
 * screen readers cause a press event without a touch. With a touch, the press event comes before
 * the touch's end on the phone, and after it in a browser.
 */
export function DialKey({ name, letters, onType, style }: DialKeyProps) {
  const touchedUntil = useRef(0);
  const endTouch = () => {
    touchedUntil.current = Date.now() + PRESS_AFTER_TOUCH_MS;
  };
  return (
    <Pressable
      role="button"
      aria-label={name}
      style={({ pressed }) => [style, styles.key, pressed && styles.pressed]}
      onTouchStart={() => {
        touchedUntil.current = Number.POSITIVE_INFINITY;
        onType(name);
      }}
      onTouchEnd={endTouch}
      onTouchCancel={endTouch}
      onPress={() => {
        if (Date.now() > touchedUntil.current) onType(name);
      }}
    >
      <Text style={styles.name}>{name}</Text>
      {letters !== "" && <Text style={styles.letters}>{letters}</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  key: { borderRadius: 37, backgroundColor: "#EEF0F3" },
  pressed: { backgroundColor: "#C9CED6" },
  name: { fontSize: 32, lineHeight: 38, color: theme.color.text },
  letters: { fontSize: 11, lineHeight: 13, letterSpacing: 1, color: theme.color.textSecondary },
});
