/*
 * Draws one of a fixed set of line icons by name, from SVG paths handed to LineSign. The names are
 * the keys of LINES, so a new path there extends TaskIconName by itself. With a fill, the ring is
 * cut out of the path text and painted as a filled disc, while the other lines stay.
 */
import { LineSign } from "@/component/Icon";
import { theme } from "@/component/theme";
import { Path } from "@/core/platform/vector";

/**
 * A circle of two half arcs with radius 9: from (12, 3) down to (12, 21) and back. An icon must
 * contain exactly this text for the cut to work; without it nothing is cut, but the disc is still
 * drawn.
 */
const RING = "M12 3a9 9 0 1 0 0 18a9 9 0 1 0 0-18";

/** SVG paths in a 24×24 box. */
const LINES = {
  calendar: "M4.5 6h15v14h-15zM4.5 10.5h15M8.5 3.5V8M15.5 3.5V8",
  box: "M4 7.5L12 3.5l8 4v9l-8 4l-8-4zM4 7.5l8 4l8-4M12 11.5v9",
  shop: "M3.5 10L5.5 4.5h13l2 5.5zM5.5 10v10h13V10M10 20v-5.5h4V20",
  person: "M12 4a4 4 0 1 0 0 8a4 4 0 1 0 0-8M4.5 20.5c.5-3.6 3.3-5.5 7.5-5.5s7 1.9 7.5 5.5",
  filter: "M4 7h16M7 12h10M10 17h4",
  check: "M5 12.5l4.5 4.5L19 7.5",
  doubleCheck: "M2.5 12.5L7 17l9-9.5M12.5 16l1 1l8.5-9.5",
  checkCircle: `${RING}M8 12.3l2.8 2.8L16 9.5`,
  alertCircle: `${RING}M12 7.5v5.5M12 16.4v.1`,
  info: `${RING}M12 11v5.5M12 7.6v.1`,
  swap: "M4 8h15M15.5 4.5L19 8l-3.5 3.5M20 16H5M8.5 12.5L5 16l3.5 3.5",
  arrow: "M5 12h14M14 7l5 5l-5 5",
  chat: "M6 4.5h12a2.5 2.5 0 0 1 2.5 2.5v7.5A2.5 2.5 0 0 1 18 17h-6.5L7 20.5V17H6a2.5 2.5 0 0 1-2.5-2.5V7A2.5 2.5 0 0 1 6 4.5M8 9h8M8 12.5h5",
  location:
    "M12 21c4.5-4.3 7-7.7 7-11a7 7 0 0 0-14 0c0 3.3 2.5 6.7 7 11M12 7.5a2.5 2.5 0 1 0 0 5a2.5 2.5 0 1 0 0-5",
  image: "M4 5h16v14H4zM4 16l5-5l4.5 4.5L16 13l4 4M15.5 9v.1",
};

export type TaskIconName = keyof typeof LINES;

interface TaskIconProps {
  name: TaskIconName;
  size?: number;
  color?: string;
  /** Draws the icon on a disc of this colour instead of its ring. */
  fill?: string;
}

/** The line icons of the task tab. */
export const TaskIcon = ({ name, size = 16, color, fill = "none" }: TaskIconProps) => (
  <LineSign
    lines={fill === "none" ? LINES[name] : LINES[name].replace(RING, "")}
    size={size}
    color={color ?? theme.color.textSecondary}
    lineWidth={1.9}
  >
    {fill !== "none" && <Path d={RING} fill={fill} stroke={fill} strokeWidth={1.9} />}
  </LineSign>
);
