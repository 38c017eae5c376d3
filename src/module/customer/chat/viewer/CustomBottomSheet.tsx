import { type ReactNode, useEffect, useState } from "react";
import { Animated, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useInsets } from "@/component/insets";
import { theme } from "@/component/theme";
import { useNativeDriver } from "@/core/platform/animation";

const SLIDE_MS = 100;

interface CustomBottomSheetProps {
  visible: boolean;
  /** For a screen reader. */
  name: string;
  /** A tap on the dimmed area. */
  onClose: () => void;
  children: ReactNode;
}

/**
 * The sheet of a transparent route. Unlike an overlay it belongs to the stack: a screen opened from
 * it covers it. It slides in, but simply disappears when its route is closed.
 */
export function CustomBottomSheet({ visible, name, onClose, children }: CustomBottomSheetProps) {
  const { height } = useWindowDimensions();
  const [translateY] = useState(() => new Animated.Value(height));
  const { left, right, bottom } = useInsets();
  const place = {
    height: Math.round(height * 0.835),
    marginLeft: left,
    marginRight: right,
    paddingBottom: bottom,
  };
  useEffect(() => {
    const toValue = visible ? 0 : height;
    const slide = Animated.timing(translateY, { toValue, duration: SLIDE_MS, useNativeDriver });
    slide.start();
    return () => slide.stop();
  }, [translateY, visible, height]);
  return (
    <View aria-hidden={!visible} style={styles.layer}>
      {visible && (
        <Pressable style={styles.mask} accessible={false} tabIndex={-1} onPress={onClose} />
      )}
      <Animated.View
        role="dialog"
        aria-modal
        aria-label={name}
        style={[styles.sheet, place, { transform: [{ translateY }] }]}
      >
        {children}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, justifyContent: "flex-end", overflow: "hidden", pointerEvents: "box-none" },
  mask: { ...StyleSheet.absoluteFill, backgroundColor: "rgba(0, 0, 0, 0.2)" },
  sheet: {
    maxHeight: "100%",
    overflow: "hidden",
    borderTopLeftRadius: theme.radius.l,
    borderTopRightRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
});
