import { createContext, type ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";

/** What the caller decides about the drawing. */
export interface MarkdownLook {
  /** Laid over plain text: size 14, line height 20. */
  textStyle?: StyleProp<TextStyle>;
  /** The company's pictures are drawn, and others are links. Without it all are left out. */
  pictures?: boolean | undefined;
  /** Without it the columns share the width of the table's frame. */
  columnWidth?: number | undefined;
  /** Puts a table into its frame. Without it a table of more than four columns scrolls sideways. */
  tableFrame?: ((table: ReactNode) => ReactNode) | undefined;
}

export const LookContext = createContext<MarkdownLook & { pressLink?: (address: string) => void }>(
  {},
);
