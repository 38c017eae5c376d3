/*
 * Draws a rounded card around its children, or nothing.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { theme } from "../theme";

interface CardBoxProps {
  visible?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/**
 * If hidden, the children aren't rendered either: they lose their state, and the card takes no
 * space.
 */
export function CardBox({ visible = true, style, children }: CardBoxProps) {
  return visible ? <View style={[styles.card, style]}>{children}</View> : null;
}

const styles = StyleSheet.create({
  card: {
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: 12,
    backgroundColor: theme.color.surface,
  },
});
