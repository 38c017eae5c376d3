import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

export const DONE_GREEN = "#18864B";
export const WARNING = { text: "#A15C00", fill: "#FFF3DF" };
export const ACCENT_FILL = "#EDF2FF";

/** What the parts of a task card have in common. */
export const look = StyleSheet.create({
  /** The white card of one task, in today's list and in the plan. */
  frame: {
    marginHorizontal: theme.space.m,
    marginBottom: 10,
    borderRadius: theme.radius.l,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  /** A grey box on the white card. */
  box: { gap: 6, padding: 10, borderRadius: theme.radius.m, backgroundColor: theme.color.inset },
  row: { flexDirection: "row", alignItems: "center", gap: 4 },
  headingRow: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  heading: { fontSize: theme.font.subhead, fontWeight: "700", color: theme.color.text },
  text: { fontSize: theme.font.body, lineHeight: 21, color: theme.color.text },
  note: { fontSize: theme.font.caption, lineHeight: 18, color: theme.color.textSecondary },
  error: { fontSize: theme.font.subhead, lineHeight: 19, color: "#D0312D" },
  muted: { color: theme.color.textSecondary },
  strong: { fontWeight: "700" },
  link: { fontSize: theme.font.subhead, color: theme.color.accent },
  divided: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: "#DFE2E8" },
  target: { minHeight: theme.touch },
  pressed: { opacity: 0.6 },
  faded: { opacity: 0.4 },
});
