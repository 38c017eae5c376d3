import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from "react-native";
import { Button } from "./Button";

/** Pairs of colours for fills that run from left to right. */
export const gradientColors = {
  business: ["#FFB366", "#FFA057"],
  formal: ["#FF8066", "#FF6157"],
} as const;

export interface LinearGradientButtonProps {
  enable?: boolean;
  text?: string;
  onPress?: () => void;
  /**
   * Replaces the default width of 120. A disabled button keeps that width unless the style sets its
   * own.
   */
  style?: StyleProp<ViewStyle>;
  linearGradientStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** The main action of a page or dialog. */
export const LinearGradientButton = ({
  enable = true,
  text = "确定",
  style,
  linearGradientStyle,
  ...props
}: LinearGradientButtonProps) => (
  <Button
    look="filled"
    text={text}
    disabled={!enable}
    style={[!(enable && style) && styles.box, style, linearGradientStyle]}
    {...props}
  />
);

const styles = StyleSheet.create({ box: { width: 120 } });
