import { Pressable, StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "./look";

interface ActionButtonProps {
  label: string;
  primary?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** Several in a row share its width equally. */
export const ActionButton = ({ label, primary, disabled, onPress }: ActionButtonProps) => (
  <Pressable
    accessibilityRole="button"
    disabled={disabled}
    style={({ pressed }) => [
      look.center,
      styles.button,
      primary && styles.filled,
      pressed && look.pressed,
      disabled && look.off,
    ]}
    onPress={onPress}
  >
    <Text style={[styles.label, primary && styles.onFilled]}>{label}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    flex: 1,
    minHeight: 46,
    borderRadius: 23,
    borderWidth: 1,
    borderColor: theme.color.accent,
  },
  filled: { backgroundColor: theme.color.accent },
  label: { fontSize: theme.font.base, color: theme.color.accent },
  onFilled: { color: theme.color.textOnAccent },
});
