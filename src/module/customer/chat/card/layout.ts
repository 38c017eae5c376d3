/*
 * Holds what the card layouts share: the props that `FileCard` and `GeneralCard` take from
 * `Type49Card`, the text shown during an opening, and the base styles. A layout lists its own
 * style after the common one, so its values win: `GeneralCard` turns the width of 268 into 284.
 */
import { StyleSheet } from "react-native";
import { theme } from "@/component/theme";
import { GREY } from "../look";
import type { Type49Presentation } from "./presentation";

export interface LayoutProps {
  card: Type49Presentation;
  /**
   * True while `onOpen` is at work; the layouts disable their opening control by it.
   */
  opening: boolean;
  onOpen: () => void;
}

export const OPENING = "正在打开…";

/** What the layouts of a card have in common. */
export const common = StyleSheet.create({
  card: {
    width: 268,
    maxWidth: "100%",
    paddingHorizontal: theme.space.m,
    paddingTop: theme.space.m,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  head: { flexDirection: "row", gap: 10 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 21, color: theme.color.text },
  small: { fontSize: theme.font.caption, lineHeight: 18, color: GREY },
  inset: { marginTop: 10, padding: 8, borderRadius: 8, backgroundColor: theme.color.inset },
  footer: {
    height: 34,
    marginTop: 10,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    borderTopWidth: 1,
    borderTopColor: theme.color.line,
  },
  pressed: { opacity: 0.6 },
});
