import type { RangeFields } from "@/core/list/rangeFields";
import type { FilterRecord, FilterResult, SlideFilterItem } from "./types";

interface Filtered {
  /** The fields that are sent. */
  filterData: FilterRecord;
  /** The panel's own choices, with their names. */
  catchFilterData: FilterRecord;
  /** The fields that are sent for a chosen range. */
  ranges?: RangeFields;
}

/**
 * The items with the value that the panel has to show: for a range the dates that are sent, for
 * others the last choice.
 */
export function withCachedResults(
  items: readonly SlideFilterItem[],
  { filterData, catchFilterData, ranges = {} }: Filtered,
): SlideFilterItem[] {
  return items.map((item) => {
    const names = ranges[item.key];
    const shown = names
      ? { start: filterData[names[0]], end: filterData[names[1]] }
      : catchFilterData[item.key];
    return { ...item, cacheResult: shown as FilterResult | undefined };
  });
}
