import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "../Text";

interface ViewerButtonProps {
  text: string;
  disabled?: boolean;
  onPress: () => void;
}

/** A pill that can be read on every picture. */
export const ViewerButton = ({ text, disabled = false, onPress }: ViewerButtonProps) => (
  <Pressable
    role="button"
    disabled={disabled}
    style={({ pressed }) => [styles.target, (pressed || disabled) && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.pill}>
      <Text style={styles.text}>{text}</Text>
    </View>
  </Pressable>
);

/** The pills are 60 from the top and 20 from the right; the touch area adds 4 above and below. */
export const viewerButtonsStyle = StyleSheet.create({
  row: { position: "absolute", top: 56, right: 20, flexDirection: "row", gap: 20 },
}).row;

const styles = StyleSheet.create({
  target: { height: 44, justifyContent: "center" },
  pill: {
    height: 36,
    paddingHorizontal: 16,
    justifyContent: "center",
    borderRadius: 18,
    backgroundColor: "rgba(0, 0, 0, 0.5)",
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: "rgba(255, 255, 255, 0.3)",
  },
  text: { fontSize: 16, color: "#fff" },
  pressed: { opacity: 0.5 },
});
