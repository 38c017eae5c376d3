import { StyleSheet } from "react-native";
import { Label } from "@/component/label/Label";
import { colors } from "@/core/look/colors";

interface ValueProps {
  value: string | undefined;
  /** Groups the digits. */
  isPhone?: boolean;
  size?: number;
}

/** A read-only field of an asset. */
export const Value = ({ value = "", isPhone, size = 14 }: ValueProps) => (
  <Label
    type={isPhone ? "phone" : "default"}
    disablePhoneAction
    value={value}
    style={[styles.value, { fontSize: size }]}
  />
);

const styles = StyleSheet.create({
  /** Without this, a name without spaces would keep its full width in the browser. */
  value: { flexShrink: 1, minWidth: 0, color: colors.fontBase },
});
