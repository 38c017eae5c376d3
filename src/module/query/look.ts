/*
 * Holds the colours, text styles and boxes that the query screen shares with its report blocks.
 * Most sizes come from the theme, so a change there reaches them too.
 */
import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

/**
 * Fills the bars and colours a hero block's figure, whose card is `PALE_GREEN`.
 */
export const GREEN = "#16875A";
export const PALE_GREEN = "#E9F5EF";
export const WARNING = "#A85A00";

/** Text styles of the screen and its reports. */
export const type = StyleSheet.create({
  title: { fontSize: 20, lineHeight: 28, fontWeight: "700", color: theme.color.text },
  heading: {
    fontSize: theme.font.base,
    lineHeight: 24,
    fontWeight: "700",
    color: theme.color.text,
  },
  body: { fontSize: theme.font.body, lineHeight: 22, color: theme.color.text },
  bold: { fontSize: theme.font.body, lineHeight: 22, fontWeight: "700", color: theme.color.text },
  caption: { fontSize: theme.font.caption, lineHeight: 20, color: theme.color.textSecondary },
  warning: { fontSize: theme.font.body, lineHeight: 22, color: WARNING },
});

/**
 * Children are spaced by `gap` and need no margins of their own. Buttons that don't fit wrap onto
 * a new row.
 */
export const box = StyleSheet.create({
  card: {
    gap: theme.space.s,
    padding: theme.space.m,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  column: { gap: theme.space.m },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: theme.space.s },
});
