import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { colors } from "@/core/look/colors";
import { Text } from "../Text";

/** Pairs of colours for fills that run from left to right. */
export const gradientColors = {
  business: ["#FFB366", "#FFA057"],
  formal: ["#FF8066", "#FF6157"],
} as const;

export interface LinearGradientButtonProps {
  enable?: boolean;
  text?: string;
  onPress?: () => void;
  /** Takes the place of the 120 by 44 box; a button that is off keeps that box under it. */
  style?: StyleProp<ViewStyle>;
  linearGradientStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** The main action of a page or dialog. */
export function LinearGradientButton(props: LinearGradientButtonProps) {
  const { enable = true, text = "确定", style } = props;
  return (
    <Pressable
      accessibilityRole="button"
      disabled={!enable}
      style={({ pressed }) => [
        enable && style ? style : [styles.box, style],
        pressed && styles.pressed,
      ]}
      onPress={props.onPress}
    >
      <View style={[styles.fill, props.linearGradientStyle, !enable && styles.off]}>
        <Text style={[styles.text, props.textStyle]}>{text}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: { width: 120, height: 44 },
  fill: {
    flexGrow: 1,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 22,
    backgroundColor: colors.clientBlue,
  },
  text: { fontSize: 15, color: "#FFF" },
  off: { opacity: 0.4 },
  pressed: { opacity: 0.8 },
});
