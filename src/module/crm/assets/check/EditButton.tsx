/*
 * Draws a short label in an outlined pill and calls onPress when it's tapped; activeColor colours
 * both the outline and the text.
 */
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";

interface EditButtonProps {
  txt: string;
  onPress: () => void;
  activeColor?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** A small outlined button. */
export function EditButton({ activeColor = colors.businessActive, ...props }: EditButtonProps) {
  return (
    <Pressable
      role="button"
      disabled={props.disabled}
      style={styles.target}
      onPress={props.onPress}
    >
      <View style={[styles.box, { borderColor: activeColor }, props.style]}>
        <Text style={[styles.text, { color: activeColor }, props.textStyle]}>{props.txt}</Text>
      </View>
    </Pressable>
  );
}

/**
 * The box is 28 high, and 8 of padding above and below bring the touch target to 44. A style from
 * the caller goes to the box and leaves the target's padding as it is.
 */
const styles = StyleSheet.create({
  target: { alignSelf: "flex-start", paddingVertical: 8 },
  box: {
    height: 28,
    paddingHorizontal: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 14,
  },
  text: { fontSize: 13 },
});
