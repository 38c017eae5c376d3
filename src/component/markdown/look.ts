import { createContext, type ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";

/** What the caller decides about the rendering. */
export interface MarkdownLook {
  /** Overrides the style of plain text: size 14, line height 20. */
  textStyle?: StyleProp<TextStyle>;
  /** Shows the company's pictures, and others as links. By default all are left out. */
  pictures?: boolean | undefined;
  /** By default the columns share the table's width, unless it scrolls. */
  columnWidth?: number | undefined;
  /** Wraps each table. By default a table of more than four columns scrolls sideways. */
  tableFrame?: ((table: ReactNode) => ReactNode) | undefined;
}

export const LookContext = createContext<MarkdownLook & { pressLink?: (address: string) => void }>(
  {},
);
