import { Pressable, StyleSheet } from "react-native";
import { Text } from "../Text";
import { theme } from "../theme";

/** Shown in a list whose first page has failed. */
export function RetryBlock({ onPress }: { onPress: () => void }) {
  // Both texts lie inside the one button, so a press on either calls `onPress`, and together they
  // form its accessible name.
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.retry, pressed && styles.pressed]}
      onPress={onPress}
    >
      <Text style={styles.failed}>加载失败</Text>
      <Text style={styles.again}>点击重新加载</Text>
    </Pressable>
  );
}

/**
 * Declared after the component, yet ready in time: `RetryBlock` reads it only when it renders,
 * after the module has loaded.
 */
const styles = StyleSheet.create({
  retry: { alignItems: "center", paddingVertical: 40 },
  pressed: { opacity: 0.5 },
  failed: { fontSize: theme.font.base, color: theme.color.text },
  again: { marginTop: theme.space.s, fontSize: theme.font.body, color: theme.color.accent },
});
