import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";

/** What the screens with a list of cards have in common. */
export const cardLook = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.color.page },
  card: { marginTop: theme.space.m, marginHorizontal: theme.space.m },
  hint: { marginTop: 6, fontSize: theme.font.caption, color: theme.color.textHint },
  buttons: {
    marginTop: theme.space.m,
    paddingTop: theme.space.m,
    flexDirection: "row",
    justifyContent: "flex-end",
    gap: theme.space.m,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
  },
});
