/*
 * Lays out the gallery's demonstrations: a titled block that wraps whatever it is given, and a
 * pressable row to put inside it. Neither holds state, so the caller supplies the content and the
 * press handler, and both take their sizes and colours from the theme.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

/** A group of examples under a heading. */
export function Example({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.example}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  );
}

/** A row that does something when pressed. */
export function Action({ label, onPress }: { label: string; onPress: () => void }) {
  // The style is a function because Pressable passes in whether it is being pressed. While it is
  // not, the second entry is `false`, which React Native skips, so the row keeps its base style
  // alone.
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.action, pressed && styles.pressed]}
      onPress={onPress}
    >
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  example: { marginBottom: theme.space.l, backgroundColor: theme.color.surface },
  title: {
    padding: theme.space.m,
    fontSize: theme.font.subhead,
    color: theme.color.textHint,
    backgroundColor: theme.color.page,
  },
  action: {
    minHeight: theme.touch,
    paddingHorizontal: theme.space.l,
    justifyContent: "center",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  pressed: { backgroundColor: theme.color.pressed },
  label: { fontSize: theme.font.base, color: theme.color.text },
});
