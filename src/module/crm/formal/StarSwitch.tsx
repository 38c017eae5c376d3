/*
 * Draws a star as an accessible switch and reports presses; it keeps no state, so the star changes
 * only when the parent passes a new `isCollected`.
 */
import { Pressable, type StyleProp, type ViewStyle } from "react-native";
import { Icon } from "@/component/Icon";

interface StarSwitchProps {
  label: string;
  isCollected: boolean | undefined;
  /** True while its request runs. */
  disabled: boolean;
  style: StyleProp<ViewStyle>;
  onPress: () => void;
}

/**
 * An unknown star counts as off.
 */
export const StarSwitch = ({ label, isCollected = false, ...press }: StarSwitchProps) => (
  <Pressable role="switch" aria-label={label} aria-checked={isCollected} {...press}>
    <Icon
      name={isCollected ? "starFilled" : "star"}
      size={22}
      color={isCollected ? "#FFB400" : "#B6BABF"}
    />
  </Pressable>
);
