/*
 * Holds the card frame and the pressed dimming that the figure cards and the staff selector use.
 */
import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

export const look = StyleSheet.create({
  card: {
    marginHorizontal: theme.space.m,
    marginTop: theme.space.m,
    paddingVertical: theme.space.s,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  pressed: { opacity: 0.6 },
});
