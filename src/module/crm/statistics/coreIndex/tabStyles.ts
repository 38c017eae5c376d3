import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

/** What the four tabs of the core indices have in common. */
export const tabStyles = StyleSheet.create({
  tab: { flex: 1, gap: theme.space.s, paddingTop: theme.space.m },
  cards: { flexDirection: "row", gap: theme.space.s },
  orange: { backgroundColor: "#FFF7F0" },
  red: { backgroundColor: "#FFF0F0" },
  /** A card inside the tabs' card, which already has the margins. */
  nextSection: { paddingHorizontal: 0, paddingTop: theme.space.l, paddingBottom: 0 },
});
