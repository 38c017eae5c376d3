import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  type ViewStyle,
} from "react-native";
import { colors } from "@/core/look/colors";
import { Text } from "../Text";
import { theme } from "../theme";

export interface ButtonProps extends Omit<PressableProps, "children" | "onPress" | "style"> {
  text: string;
  /** A plain button is just text in the accent colour, with a full-size touch area. */
  look?: "plain" | "filled" | "outlined";
  onPress?: (() => void) | undefined;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A text button. It fades while pressed, and more while disabled. */
export function Button({ text, look = "plain", onPress, style, textStyle, ...props }: ButtonProps) {
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [
        styles.button,
        styles[look],
        pressed && styles.pressed,
        props.disabled && styles.off,
        style,
      ]}
      // Drops the event, which a handler could mistake for its own parameter.
      onPress={() => onPress?.()}
      {...props}
    >
      <Text style={[textStyles[look], textStyle]}>{text}</Text>
    </Pressable>
  );
}

const { color, font, touch } = theme;

const styles = StyleSheet.create({
  button: { minHeight: touch, alignItems: "center", justifyContent: "center" },
  plain: { alignSelf: "flex-start", minWidth: touch },
  // No minimum width: on the phone it would keep these buttons from dividing a row equally.
  filled: { borderRadius: touch / 2, backgroundColor: color.accent },
  outlined: {
    borderRadius: touch / 2,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border9,
  },
  pressed: { opacity: 0.6 },
  off: { opacity: 0.4 },
});

const textStyles = StyleSheet.create({
  plain: { fontSize: font.body, color: color.accent },
  filled: { fontSize: 15, color: color.textOnAccent },
  outlined: { fontSize: 15, color: color.textSecondary },
});
