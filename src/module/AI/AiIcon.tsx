/*
 * Draws the AI pages' line icons from a table of path strings, through the shared `LineSign`.
 */
import { LineSign } from "@/component/Icon";
import { theme } from "@/component/theme";

/** Paths in a 24×24 box. */
const GLYPHS = {
  back: "M15 5l-7 7l7 7",
  bubble: "M12 4a8 8 0 1 1-3.7 15.1L4 20l.9-4.3A8 8 0 0 1 12 4M8.5 12h.1M12 12h.1M15.5 12h.1",
  calendar: "M4 6h16v14H4zM4 10.5h16M8 3.5v4M16 3.5v4",
  document: "M6 3.5h8l4.5 4.5v12.5H6zM13.5 3.5v5h5M9 13h6M9 16.5h6",
  globe: "M12 3a9 9 0 1 0 0 18a9 9 0 1 0 0-18M3 12h18M12 3c-5 5-5 13 0 18c5-5 5-13 0-18",
  plus: "M12 5v14M5 12h14",
  send: "M12 19V5M6 11l6-6l6 6",
  addPicture: "M13 5H4v15h15v-8M4 17l4.5-4.5l4 4l2-2L19 19M19 2.5v6M16 5.5h6",
  fullScreen: "M4 9V4h5M15 4h5v5M20 15v5h-5M9 20H4v-5",
};

export interface AiIconProps {
  /**
   * Derived from the table's keys, so a new glyph becomes a valid name by adding its path, and a
   * misspelt name fails type checking.
   */
  name: keyof typeof GLYPHS;
  /**
   * In the same unit as the layout; the default of 24 draws the 24-unit box at its own scale.
   */
  size?: number;
  color?: string;
}

export const AiIcon = ({ name, size = 24, color = theme.color.text }: AiIconProps) => (
  <LineSign lines={GLYPHS[name]} size={size} color={color} lineWidth={2} />
);
