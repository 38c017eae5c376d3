import type { ViewStyle } from "react-native";

/** The phone's `experimental_backgroundImage` is plain `backgroundImage` in a browser. */
export const gradient = (colors: readonly string[], direction = "to right"): ViewStyle =>
  ({ backgroundImage: `linear-gradient(${direction}, ${colors.join(", ")})` }) as ViewStyle;
