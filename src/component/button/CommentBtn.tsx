/*
 * Draws a button whose border and padding sit on the text itself, while the pressable part around
 * it gets only `reach(7)` from here. One colour serves both text and border. The caller's `style`
 * and `textStyle` both land on the text, in that order, so `textStyle` wins.
 */
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";
import { reach } from "../reach";
import { Button } from "./Button";

interface CommentBtnProps {
  txt?: string;
  themeColor?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  disabled?: boolean;
  onPress?: () => void;
}

/** A small outlined button, as wide as its text. */
export const CommentBtn = ({
  txt = "评论",
  themeColor: color = colors.taskActive,
  style,
  textStyle,
  ...props
}: CommentBtnProps) => (
  <View style={styles.line}>
    <Button
      text={txt}
      style={reach(7)}
      textStyle={[styles.box, { color, borderColor: color }, style, textStyle]}
      {...props}
    />
  </View>
);

const styles = StyleSheet.create({
  line: { flexDirection: "row" },
  box: {
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 5,
    fontSize: 13,
  },
});
