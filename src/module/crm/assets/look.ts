import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";

/** What the asset screens have alike. */
export const look = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  scrolled: { flexGrow: 1, padding: 10 },
});
