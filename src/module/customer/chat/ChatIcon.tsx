/*
 * Draws one of a fixed set of line signs, picked by name from a table of path strings, in the
 * caller's size and colour.
 */
import { LineSign } from "@/component/Icon";

/**
 * A circle of radius 9 round (12, 12), made of two half arcs. Signs append their strokes to it,
 * beginning with an absolute M.
 */
const RING = "M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18z";

/** Paths in a 24×24 box. */
const LINES = {
  alert: `${RING}M12 7.5v5.5M12 16.5h.01`,
  question: `${RING}M9.5 9.5a2.5 2.5 0 1 1 3.8 2.1c-.8.5-1.3 1-1.3 1.9M12 16.8h.01`,
  location:
    "M12 21s7-6 7-11a7 7 0 0 0-14 0c0 5 7 11 7 11zM12 7.5a2.5 2.5 0 1 0 0 5 2.5 2.5 0 0 0 0-5z",
  document: "M6 3h8l5 5v13H6zM14 3v5h5",
  note: "M5 3h14v18H5zM9 8h6M9 12h6M9 16h3",
  chats: "M3 4h13v9H8l-5 3.5zM19 9h2v11.5L16.5 18H10v-2",
  link: "M10 8H7a4 4 0 0 0 0 8h3M14 8h3a4 4 0 0 1 0 8h-3M8.5 12h7",
  apps: "M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM14 14h6v6h-6z",
  picture: "M3 5h18v14H3zM3 16l5-5 5 5 3-3 5 5M16 9h.01",
};

/**
 * Taken from the table's keys, so an entry added there is a valid name at once.
 */
export type ChatIconName = keyof typeof LINES;

interface ChatIconProps {
  name: ChatIconName;
  size: number;
  color: string;
}

export const ChatIcon = ({ name, size, color }: ChatIconProps) => (
  <LineSign lines={LINES[name]} size={size} color={color} lineWidth={1.8} />
);
