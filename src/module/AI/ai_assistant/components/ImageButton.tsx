/*
 * Wraps an `AiIcon` in a `Pressable` that dims while it is pressed or disabled. Other press props
 * are handed through unchanged.
 */
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from "react-native";
import { AiIcon, type AiIconProps } from "../../AiIcon";
import { createStyleWithScale } from "./look";

interface ImageButtonProps extends Omit<PressableProps, "style"> {
  source: AiIconProps["name"];
  imgProps?: Omit<AiIconProps, "name">;
  "aria-label": string;
  /**
   * Applied after the standard area, so it can override the size. It can't be a function, as the
   * component needs that form for the pressed state.
   */
  style?: StyleProp<ViewStyle>;
}

/** An icon with a touch area that is large enough for a finger. */
export const ImageButton = ({ source, imgProps, style, ...props }: ImageButtonProps) => (
  <Pressable
    role="button"
    {...props}
    style={({ pressed }) => [styles.area, style, (pressed || props.disabled) && { opacity: 0.5 }]}
  >
    <AiIcon name={source} {...imgProps} />
  </Pressable>
);

const styles = createStyleWithScale({
  area: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
});
