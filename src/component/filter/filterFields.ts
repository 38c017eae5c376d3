import type { DateRange, FilterRecord, FilterResult, SlideFilterItem } from "./types";

/** The two request fields of each date item, by the item's key. */
export type RangeFields = Readonly<Record<string, readonly [begin: string, end: string]>>;

/** What the panel reports, as a request takes it. A range that was never chosen gives no fields. */
export function splitRanges(values: FilterRecord, ranges: RangeFields): FilterRecord {
  const fields = Object.entries(values).flatMap(([key, value]): [string, unknown][] => {
    const names = ranges[key];
    if (!names) return [[key, value]];
    if (!value) return [];
    const { start, end } = value as DateRange;
    return [
      [names[0], start],
      [names[1], end],
    ];
  });
  return Object.fromEntries(fields);
}

interface Filtered {
  /** The fields that are sent. */
  filterData: FilterRecord;
  /** The panel's own choices, with their names. */
  catchFilterData: FilterRecord;
}

/** The items with what the panel is to show for them: a range as it is sent, else the last choice. */
export function withCachedResults(
  items: readonly SlideFilterItem[],
  { filterData, catchFilterData }: Filtered,
  ranges: RangeFields = {},
): SlideFilterItem[] {
  return items.map((item) => {
    const names = ranges[item.key];
    const shown = names
      ? { start: filterData[names[0]], end: filterData[names[1]] }
      : catchFilterData[item.key];
    return { ...item, cacheResult: shown as FilterResult | undefined };
  });
}
