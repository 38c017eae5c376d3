import type { ViewStyle } from "react-native";

/** A fill that runs from one colour to the next, from left to right unless told otherwise. */
export const gradient = (colors: readonly string[], direction = "to right"): ViewStyle => ({
  experimental_backgroundImage: `linear-gradient(${direction}, ${colors.join(", ")})`,
});
