/*
 * Building blocks for the cards of a detail page. A titled section holds rows, and each row puts a
 * label column beside a column of content. That content is made of lines, values, tags and notes,
 * or of a list drawn item by item. Nothing here keeps state.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, type TextStyle, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

// What the detail's cards are made of.

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <CardBox>
    <View role="group" aria-label={title}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      {children}
    </View>
  </CardBox>
);

/**
 * The label column keeps its width of 78 without a label, so further rows line up under a labelled
 * one.
 */
export const Row = ({ label, children }: { label?: string; children: ReactNode }) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <View style={styles.lines}>{children}</View>
  </View>
);

/** A value with its tags and buttons beside it. */
export const Line = ({ children }: { children: ReactNode }) => (
  <View style={styles.line}>{children}</View>
);

/**
 * Missing and empty text both show as "-", but the text "0" is kept. The caller's style comes last
 * and so wins.
 */
export const Value = ({ text, style }: { text?: string; style?: StyleProp<TextStyle> }) => (
  <Text style={[styles.value, style]}>{text || "-"}</Text>
);

export const Tag = ({ text }: { text: string }) => (
  <View style={styles.tag}>
    <Text style={styles.tagText}>{text}</Text>
  </View>
);

export const Note = ({ text }: { text: string }) => <Text style={styles.note}>{text}</Text>;

/** Lines have no id, and their order never changes. */
export const each = <Item,>(items: Item[], draw: (item: Item, index: number) => ReactNode) =>
  // biome-ignore lint/suspicious/noArrayIndexKey: see above
  items.map((item, index) => <View key={index}>{draw(item, index)}</View>);

/**
 * Shared by label and value so that their first lines stay level: one line is 7 + 20 + 7 = 34
 * high.
 */
const text = { paddingVertical: 7, fontSize: theme.font.body, lineHeight: 20 };

/**
 * A long value shrinks and wraps instead of pushing its tags out of the line.
 */
const styles = StyleSheet.create({
  title: { marginBottom: 6, fontSize: 15, fontWeight: "700", color: theme.color.text },
  row: { flexDirection: "row" },
  label: { ...text, width: 78, paddingRight: theme.space.s, color: theme.color.textHint },
  lines: { flex: 1 },
  line: { flexDirection: "row", alignItems: "center", gap: theme.space.s },
  value: { ...text, flexShrink: 1, minWidth: 0, color: theme.color.text },
  tag: {
    minWidth: 18,
    height: 18,
    paddingHorizontal: 5,
    borderRadius: theme.radius.s,
    backgroundColor: "#EAF0FE",
  },
  tagText: { fontSize: 11, lineHeight: 18, color: theme.color.accent },
  note: { fontSize: theme.font.caption, lineHeight: 20, color: theme.color.textHint },
});
