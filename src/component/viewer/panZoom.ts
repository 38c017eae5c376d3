import { clamp } from "@/core/numbers/clamp";

/** A picture's place on the screen: its scale relative to the fitted size, and its offset. */
export interface Placing {
  scale: number;
  x: number;
  y: number;
}

/** Points are measured from the middle of the screen. */
export interface Point {
  x: number;
  y: number;
}

export interface Size {
  width: number;
  height: number;
}

export const FITTED: Placing = { scale: 1, x: 0, y: 0 };
const LARGEST = 5;
const SMALLEST = 0.6;
const TAP_REACH = 8;
const CLOSING_SWIPE = 100;
const TURNING_SWIPE = 60;

const middle = (points: Point[]): Point => ({
  x: points.reduce((sum, { x }) => sum + x, 0) / points.length,
  y: points.reduce((sum, { y }) => sum + y, 0) / points.length,
});

const spread = ([a, b]: Point[]): number => (a && b ? Math.hypot(a.x - b.x, a.y - b.y) : 0);

/** The picture under moving fingers: what each finger first touched stays under it. */
export function follow(from: Placing, touched: Point[], fingers: Point[]): Placing {
  const [start, now] = [middle(touched), middle(fingers)];
  const opened = spread(touched) > 0 ? spread(fingers) / spread(touched) : 1;
  const scale = clamp(from.scale * opened, SMALLEST, LARGEST);
  const growth = scale / from.scale;
  return {
    scale,
    x: now.x - (start.x - from.x) * growth,
    y: now.y - (start.y - from.y) * growth,
  };
}

/** Where the picture comes to rest: never smaller than fitted, and with no gap beside it. */
export function settle(placing: Placing, picture: Size, screen: Size): Placing {
  if (placing.scale <= 1) return FITTED;
  const { scale } = placing;
  const roomX = Math.max(0, (picture.width * scale - screen.width) / 2);
  const roomY = Math.max(0, (picture.height * scale - screen.height) / 2);
  return { scale, x: clamp(placing.x, -roomX, roomX), y: clamp(placing.y, -roomY, roomY) };
}

/** What a one-finger gesture means, by how far the finger moved. */
export function gestureOf(scale: number, moved: Point): "tap" | "close" | "move" {
  if (Math.hypot(moved.x, moved.y) < TAP_REACH) return "tap";
  const down = moved.y > CLOSING_SWIPE && moved.y > 1.5 * Math.abs(moved.x);
  return scale === 1 && down ? "close" : "move";
}

/**
 * Where a sideways swipe leads: 1 to the next picture, -1 to the one before. On a zoomed picture
 * the swipe only moves the picture.
 */
export function turnOf(scale: number, moved: Point): -1 | 0 | 1 {
  const isSideways = Math.abs(moved.x) > Math.max(TURNING_SWIPE, 1.5 * Math.abs(moved.y));
  if (scale !== 1 || !isSideways) return 0;
  return moved.x < 0 ? 1 : -1;
}

/** The box that a picture is fitted into before its rotation, so that it fills the screen after. */
export function boxOf(picture: Size | undefined, rotation: number, screen: Size): Size {
  if (!picture || rotation % 180 === 0) return { width: screen.width, height: screen.height };
  const scale = Math.min(screen.width / picture.height, screen.height / picture.width);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** The area that a rotated picture itself covers on the screen, without the box's empty edges. */
export function footprintOf(picture: Size | undefined, rotation: number, box: Size): Size {
  if (!picture) return box;
  const scale = Math.min(box.width / picture.width, box.height / picture.height);
  const [width, height] = [picture.width * scale, picture.height * scale];
  return rotation % 180 === 0 ? { width, height } : { width: height, height: width };
}
