import { clamp } from "@/core/numbers/clamp";

/** An item's position in its row. */
interface Span {
  x: number;
  width: number;
}

/**
 * The items, spaced evenly over the row. Their positions are computed, because a browser reports a
 * new width of an item, but not that it has only moved.
 */
export function spansIn(rowWidth: number, widths: readonly number[]): Span[] {
  const taken = widths.reduce((sum, width) => sum + width, 0);
  const gap = (rowWidth - taken) / Math.max(1, widths.length - 1);
  let x = 0;
  return widths.map((width) => {
    const span = { x, width };
    x += width + gap;
    return span;
  });
}

/**
 * How far the bar scrolls for the active item: the next item is then fully in view at the right
 * edge, or for the last item, the row's end. Undefined if the whole row fits.
 */
export function barScroll(
  items: readonly Span[],
  active: number,
  rowWidth: number,
  barWidth: number,
): number | undefined {
  if (rowWidth <= barWidth) return undefined;
  const end = rowWidth - barWidth;
  const next = items[active + 1];
  return next ? clamp(next.x + next.width - barWidth, 0, end) : end;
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
