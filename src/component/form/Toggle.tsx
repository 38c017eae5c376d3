import { Switch, type SwitchProps } from "react-native";
import { colors } from "@/core/look/colors";
import { globalStyles } from "../globalStyles";

/** In the browser, the colour of the knob when on is a separate prop. */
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
