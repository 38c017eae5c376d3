/*
 * A square button that shows just an icon, with a touch area larger than the icon and a fainter
 * look while it is pressed.
 */
import { Pressable, StyleSheet } from "react-native";
import { Icon } from "@/component/Icon";
import { theme } from "@/component/theme";

interface HeaderButtonProps {
  icon: "copy" | "close";
  /**
   * Read out by screen readers. The button has no visible text that could stand in for it.
   */
  name: string;
  onPress: () => void;
}

export const HeaderButton = ({ icon, name, onPress }: HeaderButtonProps) => (
  <Pressable
    role="button"
    aria-label={name}
    style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Icon name={icon} size={20} color={theme.color.textSecondary} />
  </Pressable>
);

const styles = StyleSheet.create({
  button: {
    width: theme.touch,
    height: theme.touch,
    alignItems: "center",
    justifyContent: "center",
  },
  pressed: { opacity: 0.5 },
});
