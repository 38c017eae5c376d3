/*
 * Draws a plain tag for the default number and a button for the others. It keeps no state, so the
 * tag moves only when the caller passes a new isDefault.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";

interface DefaultMarkProps {
  isDefault: boolean;
  /**
   * Matters for the button only; the tag can't be pressed anyway.
   */
  disabled: boolean;
  onPress: () => void;
}

/** At the right of a phone number: it is the default, or can be made it. */
export function DefaultMark({ isDefault, disabled, onPress }: DefaultMarkProps) {
  if (isDefault) {
    return (
      <View style={[styles.right, styles.box, styles.tag]}>
        <Text style={[styles.text, styles.tagText]}>默认号码</Text>
      </View>
    );
  }
  return (
    <Pressable
      role="button"
      disabled={disabled}
      style={[styles.right, styles.target]}
      onPress={onPress}
    >
      <View style={[styles.box, styles.outlined]}>
        <Text style={styles.text}>设为默认</Text>
      </View>
    </Pressable>
  );
}

/**
 * The drawn box is only 18 high, so the button around it is 44 to be easy to hit. The automatic
 * margin takes up the free space at its left.
 */
const styles = StyleSheet.create({
  right: { marginLeft: "auto" },
  target: { height: 44, justifyContent: "center" },
  box: { height: 18, paddingHorizontal: 6, justifyContent: "center", borderRadius: 4 },
  tag: { backgroundColor: "#FFF3ED" },
  outlined: { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border9 },
  text: { fontSize: 10, color: colors.fontLabel },
  tagText: { color: colors.taskActive },
});
