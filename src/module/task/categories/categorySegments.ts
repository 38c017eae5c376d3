import { BOSS_SUMMARY_KEY, isBossTypeKey } from "./bossTypes";
import { ARREARS_KEY, CATEGORIES, type CategoryOption } from "./categories";

/** The categories that are worth a place in the bar; its sheet lists all. */
export function visibleSegmentOptions(options: readonly CategoryOption[], selectedKey: string) {
  const named = options.map(({ key }) => key).filter(isBossTypeKey);
  const order = CATEGORIES.flatMap(({ key }) => (key === BOSS_SUMMARY_KEY ? [key, ...named] : key));
  if (selectedKey === ARREARS_KEY) order.push(ARREARS_KEY);
  return order
    .flatMap((key) => options.find((option) => option.key === key) ?? [])
    .filter(({ key, count = 0 }) => key === "all" || count > 0 || key === selectedKey);
}

export const shownCount = ({ count }: CategoryOption, showsZero: boolean) =>
  count !== undefined && (count > 0 || (showsZero && count === 0)) ? count : undefined;

export const spokenOption = (title: string, count: number | undefined): string =>
  count === undefined ? title : `${title}，${count}项`;

export interface Span {
  x: number;
  width: number;
}

/** The nearest offset that shows the whole segment, or its start if it is wider than the view. */
export function offsetShowing({ x, width }: Span, view: Span): number {
  if (x < view.x || width > view.width) return Math.max(0, x);
  return Math.max(view.x, x + width - view.width);
}
