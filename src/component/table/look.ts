import { StyleSheet, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";

export const CELL_HEIGHT = 52;

/**
 * A column that has no width yet takes its share. Beside pinned columns none may shrink: the phone
 * would measure the row's height with all of them squeezed into the screen.
 */
export const cellWidth = (width: number | undefined, pinned: number): ViewStyle =>
  width === undefined ? { flex: 1 } : { width, flexShrink: pinned > 0 ? 0 : 1 };

const CELL_PADDING = 2;

/** A figure's width in its cell: twice the padding stays free, to separate it from the next one. */
export const textWidth = (width: number | undefined) => width && width - 4 * CELL_PADDING;

/** What the header and the rows have in common. */
export const look = StyleSheet.create({
  row: { flexDirection: "row" },
  content: {
    flexGrow: 1,
    paddingHorizontal: CELL_PADDING,
    alignItems: "center",
    justifyContent: "center",
  },
  beside: { maxWidth: "100%", flexDirection: "row", alignItems: "center", gap: 2 },
  text: {
    flexShrink: 1,
    maxWidth: "100%",
    fontSize: 12,
    color: colors.fontBase,
    textAlign: "center",
  },
  small: { fontSize: 10, color: colors.fontInactiveDark, textAlign: "center" },
  pressed: { opacity: 0.5 },
});
