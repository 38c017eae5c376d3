/*
 * Adapts the shared button to the partner pages with a lesser look and a faded disabled state.
 */
import { StyleSheet } from "react-native";
import { type ButtonProps, Button as KitButton } from "@/component/button/Button";
import { theme } from "@/component/theme";

interface PartnerButtonProps extends ButtonProps {
  disabled: boolean;
  /** A lesser action, or a choice that isn't the chosen one. */
  secondary?: boolean;
}

/**
 * `style` is merged last and wins over both looks. The other props are spread after the defaults,
 * so a given `textStyle` or `look` replaces them.
 */
export const Button = ({ secondary, style, ...props }: PartnerButtonProps) => (
  <KitButton
    look="filled"
    style={[secondary && styles.secondary, props.disabled && styles.off, style]}
    textStyle={secondary && styles.secondaryText}
    {...props}
  />
);

const styles = StyleSheet.create({
  secondary: { backgroundColor: "#E8EEFD" },
  secondaryText: { color: theme.color.accent },
  off: { opacity: 0.5 },
});
