import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface ButtonProps {
  title: string;
  onPress(): void;
  disabled: boolean;
  /** A lesser action, or a choice that isn't the chosen one. */
  secondary?: boolean;
  /** Only for one of several choices. */
  selected?: boolean;
  style?: StyleProp<ViewStyle>;
}

export const Button = ({ title, onPress, disabled, secondary, selected, style }: ButtonProps) => (
  <Pressable
    role="button"
    aria-selected={selected}
    disabled={disabled}
    style={({ pressed }) => [
      styles.button,
      secondary && styles.secondary,
      (pressed || disabled) && styles.dimmed,
      style,
    ]}
    onPress={() => onPress()}
  >
    <Text style={[styles.title, secondary && styles.secondaryTitle]}>{title}</Text>
  </Pressable>
);

const { color, space } = theme;

const styles = StyleSheet.create({
  button: {
    minHeight: theme.touch,
    paddingHorizontal: space.m,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: theme.touch / 2,
    backgroundColor: color.accent,
  },
  secondary: { backgroundColor: "#E8EEFD" },
  dimmed: { opacity: 0.5 },
  title: { fontSize: 15, color: color.textOnAccent },
  secondaryTitle: { color: color.accent },
});
