/*
 * Draws the strip over a wheel: a button on the left whose text and action the caller supplies, a
 * middle part, and a "确定" button on the right that runs `onOk`. It holds no state, and one local
 * component builds both buttons.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "../../Text";
import { theme } from "../../theme";

interface PanelHeaderProps {
  left: { text: string; onPress(): void };
  /** A string or an element. */
  children?: ReactNode;
  onOk: () => void;
}

/** The buttons above a wheel. */
export function PanelHeader({ left, children, onOk }: PanelHeaderProps) {
  // Only a string gets the heading role and the title style on a single line; an element is placed
  // as it is, so it brings its own style and role.
  return (
    <View style={styles.header}>
      <HeaderButton {...left} />
      {typeof children === "string" ? (
        <Text numberOfLines={1} role="heading" style={styles.title}>
          {children}
        </Text>
      ) : (
        children
      )}
      <HeaderButton primary text="确定" onPress={onOk} />
    </View>
  );
}

/**
 * The left button passes no `primary`, so its text keeps the secondary color.
 */
function HeaderButton(props: { text: string; primary?: boolean; onPress(): void }) {
  return (
    <Pressable role="button" style={styles.button} onPress={props.onPress}>
      <Text style={[styles.buttonText, props.primary && styles.primary]}>{props.text}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  header: {
    height: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    overflow: "hidden",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  title: { flexShrink: 1, fontSize: theme.font.base, color: theme.color.text },
  button: { minWidth: 64, height: 44, alignItems: "center", justifyContent: "center" },
  buttonText: { fontSize: theme.font.base, color: theme.color.textSecondary },
  primary: { color: theme.color.accent },
});
