import { StyleSheet } from "react-native";
import { Label } from "@/component/label/Label";
import { colors } from "@/core/look/colors";

interface ValueProps {
  value: string | undefined;
  /** Its digits are grouped. */
  isPhone?: boolean;
  size?: number;
}

/** A field of an asset that is only read. */
export const Value = ({ value = "", isPhone, size = 14 }: ValueProps) => (
  <Label
    type={isPhone ? "phone" : "default"}
    disablePhoneAction
    value={value}
    style={[styles.value, { fontSize: size }]}
  />
);

const styles = StyleSheet.create({
  /** In the browser a name without blanks would else keep its whole width. */
  value: { flexShrink: 1, minWidth: 0, color: colors.fontBase },
});
