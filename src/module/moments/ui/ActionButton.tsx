/*
 * Gives the Moments screens their button, filled if it is primary and outlined otherwise. The
 * other props go to `Button` unchanged.
 */
import { StyleSheet } from "react-native";
import { Button } from "@/component/button/Button";
import { theme } from "@/component/theme";

interface ActionButtonProps {
  label: string;
  primary?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** Several in a row share its width equally. */
export const ActionButton = ({ label, primary, ...props }: ActionButtonProps) => (
  <Button
    look={primary ? "filled" : "outlined"}
    text={label}
    style={styles.button}
    textStyle={[styles.label, !primary && styles.lesser]}
    {...props}
  />
);

/**
 * The radius is half the minimum height, which makes the ends round. Equal widths come from
 * `flex`, so the parent must be a row.
 */
const styles = StyleSheet.create({
  button: {
    flex: 1,
    minHeight: 46,
    borderRadius: 23,
    borderWidth: 1,
    borderColor: theme.color.accent,
  },
  label: { fontSize: theme.font.base },
  lesser: { color: theme.color.accent },
});
