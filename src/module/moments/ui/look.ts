import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

/** The background of chosen items, hints and badges. */
export const ACCENT_TINT = "#EAF0FE";

/** What the Moments screens have in common. */
export const look = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.page },
  page: { padding: theme.space.m, gap: theme.space.m },
  card: {
    padding: theme.space.l,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  cardTitle: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
  note: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.textSecondary },
  error: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.danger },
  center: { alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.7 },
  off: { opacity: 0.4 },
});
