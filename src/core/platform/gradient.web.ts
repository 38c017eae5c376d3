import type { ViewStyle } from "react-native";

/** In a browser the same property has its standard name. */
export const gradient = (colors: readonly string[], direction = "to right"): ViewStyle =>
  ({ backgroundImage: `linear-gradient(${direction}, ${colors.join(", ")})` }) as ViewStyle;
