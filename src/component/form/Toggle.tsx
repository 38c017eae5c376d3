import { Switch, type SwitchProps } from "react-native";
import { colors } from "@/core/look/colors";
import { globalStyles } from "../globalStyles";

/** The browser's switch takes the colour of its knob from a setting of its own. */
const browserKnob = { activeThumbColor: colors.bgWhite };

/** A switch in the workbench's colours. */
export function Toggle(props: SwitchProps) {
  return (
    <Switch
      {...browserKnob}
      trackColor={{ false: colors.borderE0, true: colors.businessActive }}
      thumbColor={colors.bgWhite}
      style={globalStyles.switchStyle}
      {...props}
    />
  );
}
