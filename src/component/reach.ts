import type { ViewStyle } from "react-native";

/**
 * Room for the finger around something small, without moving its neighbours. It is real space,
 * since the browser has no `hitSlop`.
 */
export const reach = (vertical: number, horizontal = 0): ViewStyle => ({
  paddingVertical: vertical,
  marginVertical: -vertical,
  paddingHorizontal: horizontal,
  marginHorizontal: -horizontal,
});
