import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useInsets } from "./insets";
import { theme } from "./theme";

interface ScreenFrameProps {
  /** The screen extends behind the phone's bottom bar, and keeps its own controls clear of it. */
  toLowerEdge?: boolean;
  children: ReactNode;
}

/** Wraps each screen and keeps it clear of the phone's navigation bar. */
export function ScreenFrame({ toLowerEdge = false, children }: ScreenFrameProps) {
  const { left, right, bottom } = useInsets();
  const bars = {
    borderLeftWidth: left,
    borderRightWidth: right,
    borderBottomWidth: toLowerEdge ? 0 : bottom,
  };
  return <View style={[styles.frame, bars]}>{children}</View>;
}

const styles = StyleSheet.create({ frame: { flex: 1, borderColor: theme.color.surface } });
