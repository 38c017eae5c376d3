import { clamp } from "@/core/numbers/clamp";

/** Where something measured itself in its row. */
export interface Span {
  x: number;
  width: number;
}

/**
 * How far the bar scrolls for the active item: the next one comes fully into view at the right
 * edge, and for the last item the end of the row. Nothing while a measurement is missing or when
 * the row fits.
 */
export function barScroll(
  items: readonly (Span | undefined)[],
  count: number,
  active: number,
  rowWidth: number,
  barWidth: number,
): number | undefined {
  if (rowWidth <= barWidth) return undefined;
  const end = rowWidth - barWidth;
  if (active === count - 1) return end;
  const next = items[active + 1];
  if (!next) return undefined;
  return clamp(next.x + next.width - barWidth, 0, end);
}

/** The page that a swipe ends on: `distance` is positive when the finger moved to the left. */
export function pageAfterSwipe(
  active: number,
  count: number,
  distance: number,
  least: number,
): number {
  if (Math.abs(distance) < least) return active;
  return clamp(active + Math.sign(distance), 0, count - 1);
}
