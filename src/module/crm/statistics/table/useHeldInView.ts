import type { RefObject } from "react";
import type { Animated, ScrollView, ViewStyle } from "react-native";

/** The style of what stays in view while its scroll view moves sideways. */
export const useHeldInView = (
  _scroller: RefObject<ScrollView | null>,
  offset: Animated.Value,
): Animated.WithAnimatedValue<ViewStyle> => ({ transform: [{ translateX: offset }] });
