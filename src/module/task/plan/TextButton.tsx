import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../card/look";

interface TextButtonProps {
  text: string;
  onPress: () => void;
  disabled?: boolean;
  testID?: string;
  /** Where the text doesn't say what a press does. */
  "aria-label"?: string;
  style?: StyleProp<ViewStyle>;
}

/** A link of the plan: words in the accent colour, with room for a finger. */
export const TextButton = ({ text, disabled = false, style, ...props }: TextButtonProps) => (
  <Pressable
    role="button"
    disabled={disabled}
    style={({ pressed }) => [styles.button, style, pressed && look.pressed, disabled && look.faded]}
    {...props}
  >
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    alignSelf: "flex-start",
    minWidth: theme.touch,
    minHeight: theme.touch,
    justifyContent: "center",
  },
  text: { fontSize: theme.font.body, color: theme.color.accent },
});
