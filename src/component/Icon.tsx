/*
 * Draws the app's small icons in code, without image files. `Icon` looks up a function by name in
 * `draw` and calls it with the size and colour, inside a square frame that centres the result.
 * Those functions come from small factories for chevrons, triangles and SVG outlines, or are
 * written out in the table with the help of `disc` and `cross`. `LineSign` also works by itself,
 * for a path that isn't in the table.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import type { SortDirection } from "@/core/list/sortValue";
import { Path, Svg } from "@/core/platform/vector";
import { theme } from "./theme";

/**
 * A new name also needs an entry in `draw`, whose type covers every name.
 */
type IconName =
  | "left"
  | "right"
  | "up"
  | "down"
  | "play"
  | "pause"
  | "close"
  | "clear"
  | "search"
  | "filledUp"
  | "filledDown"
  | "copy"
  | "tick"
  | "star"
  | "starFilled"
  | "filter"
  | "calendar"
  | "addStaff"
  | "batch"
  | "scan";

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A small icon, drawn from plain boxes or one path: sharp at every size and in every colour. */
export function Icon({ name, size = 16, color = theme.color.textHint, style }: IconProps) {
  // Hidden from screen readers, so a button that shows only an icon needs its own label. `style`
  // comes last and can resize the frame, while the shape still follows `size`.
  return (
    <View aria-hidden style={[styles.frame, { width: size, height: size }, style]}>
      {draw[name](size, color)}
    </View>
  );
}

/** Two arrows; the one for the current sort direction is coloured. */
export function SortIcon({ direction, color }: { direction?: SortDirection; color: string }) {
  return (
    <View>
      <Icon name="filledUp" size={7} color={direction === "asc" ? color : UNSORTED} />
      <Icon name="filledDown" size={7} color={direction === "desc" ? color : UNSORTED} />
    </View>
  );
}

/**
 * Both arrows have this colour when there is no direction.
 */
const UNSORTED = "#C4C6C9";

/** Strokes scale with the icon, but stay thick enough to be seen clearly. */
const stroke = (size: number) => Math.max(1.25, size / 11);

/**
 * A box with only top and right borders is a corner that points to the upper right; 45deg turns it
 * to the right, -135deg to the left. The turned corner fills only the half it points to, so
 * `shift` moves it back towards the middle. Its values are fractions of the size: 0.1 at size 20
 * is 2.
 */
const chevron = (turn: string, shift: ViewStyle) => (size: number, color: string) => (
  <View
    style={{
      width: size * 0.44,
      height: size * 0.44,
      borderTopWidth: stroke(size),
      borderRightWidth: stroke(size),
      borderColor: color,
      borderTopRightRadius: 1,
      transform: [{ rotate: turn }],
      ...(shift.left !== undefined && { left: size * Number(shift.left) }),
      ...(shift.top !== undefined && { top: size * Number(shift.top) }),
    }}
  />
);

/**
 * The box has no content, so its borders meet at a slant, and the transparent sides leave a
 * triangle standing on the coloured border. "Bottom" therefore points up; at size 10 it is 10 wide
 * and 6 high.
 */
const triangle = (base: "Top" | "Bottom") => (size: number, color: string) => (
  <View
    style={{
      borderLeftWidth: size / 2,
      borderLeftColor: "transparent",
      borderRightWidth: size / 2,
      borderRightColor: "transparent",
      [`border${base}Width`]: size * 0.6,
      [`border${base}Color`]: color,
    }}
  />
);

const disc = (size: number, color: string, sign: ReactNode) => (
  <View
    style={[
      styles.frame,
      { width: size, height: size, borderRadius: size / 2, backgroundColor: color },
    ]}
  >
    {sign}
  </View>
);

/**
 * Both bars lie in the same place and turn about their centres. They have no `left` or `top`, so
 * the parent must centre them, as `styles.frame` does. `size` is a bar's length; the cross itself
 * is only about 0.7 of that wide.
 */
const cross = (size: number, color: string, width: number) =>
  ["45deg", "-45deg"].map((rotate) => (
    <View
      key={rotate}
      style={{
        position: "absolute",
        width: size,
        height: width,
        borderRadius: width / 2,
        backgroundColor: color,
        transform: [{ rotate }],
      }}
    />
  ));

interface LineSignProps {
  /** An SVG path in a 24×24 box. */
  lines: string;
  /**
   * The default line width is in units of the 24 box: size 12 gives 30 / 12 = 2.5, which is 1.25
   * on screen. From about 17 upwards the minimum of 1.8 applies.
   */
  size: number;
  color: string;
  isFilled?: boolean;
  /** By default, small icons get relatively thicker lines. */
  lineWidth?: number;
  /** Shapes that lie under the lines. */
  children?: ReactNode;
}

/** An icon that only one feature needs. */
export const LineSign = ({ lines, size, color, isFilled, lineWidth, children }: LineSignProps) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
    {children}
    <Path
      d={lines}
      fill={isFilled ? color : "none"}
      stroke={color}
      strokeWidth={lineWidth ?? Math.max(1.8, 30 / size)}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Svg>
);

/**
 * Binds a path to the signature that `draw` needs; the line width stays at its default.
 */
const outline =
  (lines: string, isFilled = false) =>
  (size: number, color: string) => (
    <LineSign lines={lines} size={size} color={color} isFilled={isFilled} />
  );

/**
 * Shared by both stars, so switching between them changes only the fill.
 */
const STAR = "M12 3l2.8 5.8 6.2.9-4.5 4.4 1.1 6.3-5.6-3-5.6 3 1.1-6.3L3 9.7l6.2-.9z";

const draw: Record<IconName, (size: number, color: string) => ReactNode> = {
  tick: outline("M5.5 12.5l4.5 4.5 8.5-9.5"),
  star: outline(STAR),
  starFilled: outline(STAR, true),
  filter: outline("M3.5 4.5h17L14 12.5V20l-4-2v-5.5z"),
  calendar: outline("M4 6h16v14H4zM4 11h16M8 3.5v4M16 3.5v4"),
  addStaff: outline("M10 4a3.5 3.5 0 100 7 3.5 3.5 0 000-7M3 20c0-4 3-6 7-6h2M18 14v6M15 17h6"),
  batch: outline("M3 6l2 2 3-4M3 16l2 2 3-4M12 6.5h9M12 16.5h9"),
  scan: outline("M4 8V4h4M16 4h4v4M20 16v4h-4M8 20H4v-4M4 12h16"),
  left: chevron("-135deg", { left: 0.1 }),
  right: chevron("45deg", { left: -0.1 }),
  up: chevron("-45deg", { top: 0.1 }),
  down: chevron("135deg", { top: -0.1 }),
  filledUp: triangle("Bottom"),
  filledDown: triangle("Top"),
  // The same border technique as `triangle`, pointing right. It sits slightly right of the centre,
  // by 1 at size 20, since most of its area is on its left side.
  play: (size, color) =>
    disc(
      size,
      color,
      <View
        style={{
          left: size * 0.05,
          borderLeftWidth: size * 0.34,
          borderLeftColor: "#fff",
          borderTopWidth: size * 0.21,
          borderTopColor: "transparent",
          borderBottomWidth: size * 0.21,
          borderBottomColor: "transparent",
        }}
      />,
    ),
  // Two bars and the gap make 0.11 + 0.12 + 0.11 = 0.34, the width of the play triangle.
  pause: (size, color) =>
    disc(
      size,
      color,
      <View style={{ flexDirection: "row", gap: size * 0.12 }}>
        <View style={{ width: size * 0.11, height: size * 0.38, backgroundColor: "#fff" }} />
        <View style={{ width: size * 0.11, height: size * 0.38, backgroundColor: "#fff" }} />
      </View>,
    ),
  // The stroke is taken from the full size, not from the shortened bars.
  close: (size, color) => cross(size * 0.8, color, stroke(size)),
  clear: (size, color) => disc(size, color, cross(size * 0.5, "#fff", stroke(size))),
  // The handle turns about its centre, at 0.79 of the width, so it runs from about 0.67 to 0.91
  // and starts at the ring's lower right edge.
  search: (size, color) => (
    <>
      <View
        style={{
          position: "absolute",
          left: size * 0.06,
          top: size * 0.06,
          width: size * 0.7,
          height: size * 0.7,
          borderRadius: size * 0.35,
          borderWidth: stroke(size),
          borderColor: color,
        }}
      />
      <View
        style={{
          position: "absolute",
          left: size * 0.62,
          top: size * 0.76,
          width: size * 0.34,
          height: stroke(size),
          borderRadius: stroke(size) / 2,
          backgroundColor: color,
          transform: [{ rotate: "45deg" }],
        }}
      />
    </>
  ),
  // The sheets have no fill, so the back one draws only its left and top edges; its other two
  // would show through the front sheet.
  copy: (size, color) => {
    const sheet = { width: size * 0.62, height: size * 0.62, borderColor: color };
    return (
      <>
        <View
          style={[
            styles.sheet,
            sheet,
            { left: size * 0.06, top: size * 0.06, borderRadius: size * 0.12 },
            { borderLeftWidth: stroke(size), borderTopWidth: stroke(size) },
          ]}
        />
        <View
          style={[
            styles.sheet,
            sheet,
            { left: size * 0.3, top: size * 0.3, borderRadius: size * 0.12 },
            { borderWidth: stroke(size) },
          ]}
        />
      </>
    );
  },
};

/**
 * `frame` centres the shape in an icon as well as the sign on a disc.
 */
const styles = StyleSheet.create({
  frame: { alignItems: "center", justifyContent: "center" },
  sheet: { position: "absolute" },
});
