import type { RefObject } from "react";
import type { Animated, ViewStyle } from "react-native";
import type { ScrollView } from "../ScrollView";

/** The style of what stays in view while its scroll view moves sideways. */
export const useHeldInView = (
  _scroller: RefObject<ScrollView | null>,
  offset: Animated.Value,
): Animated.WithAnimatedValue<ViewStyle> => ({ transform: [{ translateX: offset }] });
