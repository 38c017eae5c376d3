import type { ViewStyle } from "react-native";

/**
 * Enlarges the touch area of something small without moving its neighbours. It uses padding, since
 * the browser has no `hitSlop`.
 */
export const reach = (vertical: number, horizontal = 0): ViewStyle => ({
  paddingVertical: vertical,
  marginVertical: -vertical,
  paddingHorizontal: horizontal,
  marginHorizontal: -horizontal,
});
