import { Animated, Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";

interface MaskProps {
  /** 0 to 1. */
  opacity: Animated.Value | Animated.AnimatedInterpolation<number>;
  onPress: (() => void) | undefined;
  style: StyleProp<ViewStyle>;
}

/** Dims what is under an overlay. It can be tapped; screen readers and the keyboard skip it. */
export const Mask = ({ opacity, onPress, style }: MaskProps) => (
  <Animated.View style={[StyleSheet.absoluteFill, style, { opacity }]}>
    <Pressable style={StyleSheet.absoluteFill} accessible={false} tabIndex={-1} onPress={onPress} />
  </Animated.View>
);
