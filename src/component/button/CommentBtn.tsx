import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { colors } from "@/core/look/colors";
import { reach } from "../reach";
import { Text } from "../Text";

interface CommentBtnProps {
  txt?: string;
  themeColor?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  disabled?: boolean;
  onPress?: () => void;
}

/** A small outlined button, as wide as its text. */
export function CommentBtn({
  txt = "评论",
  themeColor = colors.taskActive,
  ...props
}: CommentBtnProps) {
  return (
    <View style={styles.line}>
      <Pressable
        accessibilityRole="button"
        disabled={props.disabled}
        style={({ pressed }) => [reach(7), (pressed || props.disabled) && styles.pressed]}
        onPress={props.onPress}
      >
        <View style={[styles.button, { borderColor: themeColor }, props.style]}>
          <Text style={[styles.text, { color: themeColor }, props.textStyle]}>{txt}</Text>
        </View>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row" },
  button: {
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 5,
  },
  text: { fontSize: 13 },
  pressed: { opacity: 0.6 },
});
