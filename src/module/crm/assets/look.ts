import { StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";

/** Styles that the asset screens share. */
export const look = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  scrolled: { flexGrow: 1, padding: 10 },
});
