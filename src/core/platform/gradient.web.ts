import type { ViewStyle } from "react-native";

/** The browser knows the same fill under its final name. */
export const gradient = (colors: readonly string[], direction = "to right"): ViewStyle =>
  ({ backgroundImage: `linear-gradient(${direction}, ${colors.join(", ")})` }) as ViewStyle;
