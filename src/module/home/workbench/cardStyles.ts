import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

/** What the home's white cards have in common. */
export const cardStyles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: theme.space.m },
  /** Fills the rest of its row. */
  statement: { flex: 1, fontSize: theme.font.body, color: theme.color.text },
  hint: { fontSize: theme.font.subhead, color: theme.color.textHint },
  pressed: { opacity: 0.6 },
});
