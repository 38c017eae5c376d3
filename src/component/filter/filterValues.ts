import { numberUtils } from "@/core/numbers/numberUtils";
import { validateUtils } from "@/core/reading/validate";
import type { FilterOption } from "../select/option";
import {
  type DateRange,
  type FilterRecord,
  type FilterResult,
  FilterType,
  type GridChoice,
  type PageChoice,
  type SlideFilterItem,
} from "./types";

// The logic of the filter panel, without its views. An item's `result` is being edited, its
// `cacheResult` was confirmed last. Confirming returns the values for the server, and the raw
// choices for the screen to pass back later. Results are never mutated, so confirmed ones stay.

export interface Message {
  text: string;
  duration: number;
}

const isOption = (choice: GridChoice[number]): choice is FilterOption => typeof choice === "object";

export const pageChoice = ({ result }: SlideFilterItem): PageChoice | undefined =>
  result ? (result as PageChoice) : undefined;

export const dateRange = ({ result }: SlideFilterItem): DateRange => (result as DateRange) || {};

export const bounds = ({ result }: SlideFilterItem): string[] =>
  Array.isArray(result) ? (result as string[]) : [];

/**
 * The chosen options of a grid. A screen may remember a plain value instead, which stands for the
 * options with that `codeValue`; until they have loaded, this is undefined.
 */
export function gridChoice({ result, datas }: SlideFilterItem): GridChoice | undefined {
  if (Array.isArray(result)) return result as GridChoice;
  if (typeof result !== "number" && typeof result !== "string") return undefined;
  if (!numberUtils.isNumber(result) || !datas?.length) return undefined;
  return datas.filter((option) => option.codeValue === result);
}

/** Restores the confirmed values, for when the panel opens. */
export function restoreResults(items: SlideFilterItem[]): void {
  for (const item of items) item.result = item.cacheResult;
}

/** What is wrong with the ranges, if anything. A bound may be empty. */
export function checkRanges(items: SlideFilterItem[]): Message | undefined {
  const ranges = items.filter((item) => item.filterType === FilterType.RangeInput).map(bounds);
  if (!ranges.flat().every((bound) => validateUtils.isPureNumber(bound))) {
    return { text: "必须为正整数", duration: 1500 };
  }
  if (ranges.some(([least, most]) => most && Number(most) < Number(least))) {
    return { text: "最小范围需小于等于最大范围", duration: 2000 };
  }
  return undefined;
}

/** A range whose end is an earlier day than its start is refused. */
export const isDateRangeInOrder = ({ start, end }: DateRange): boolean =>
  !start || !end || start <= end;

/** The range with another text in its lower (0) or upper (1) bound. */
export function withBound(item: SlideFilterItem, bound: number, text: string): string[] {
  const changed = item.result ? [...bounds(item)] : ["", ""];
  while (changed.length <= bound) changed.push("");
  changed[bound] = text;
  return changed;
}

/** What an item reports to the server; undefined clears the screen's earlier value. */
function reportedValue(item: SlideFilterItem): unknown {
  const { result, datas } = item;
  switch (item.filterType) {
    case FilterType.DateType:
      return result || undefined;
    case FilterType.SwitchType:
      return result ? 1 : 0;
    case FilterType.MultiSelectType:
      return (gridChoice(item) ?? plainChoice(result))?.map((choice) =>
        isOption(choice) ? Number(choice.codeValue) : choice,
      );
    case FilterType.RadioType: {
      const choice = (gridChoice(item) ?? plainChoice(result))?.at(-1);
      if (choice === undefined || isOption(choice)) return choice?.codeValue;
      return Array.isArray(result) ? datas?.[Number(choice)]?.codeValue : choice;
    }
    case FilterType.PageType:
      return pageChoice(item)?.key;
    case FilterType.TextType:
      return result || undefined;
    case FilterType.SelectPageType: {
      const position = pageChoice(item)?.index;
      return position ? datas?.[position]?.key : undefined;
    }
    case FilterType.RangeInput:
      return bounds(item).length > 0 ? result : undefined;
    default:
      return undefined;
  }
}

/** A remembered plain value is reported as it is while its options haven't loaded. */
const plainChoice = (result: FilterResult | undefined): GridChoice | undefined =>
  typeof result === "number" || (typeof result === "string" && result !== "")
    ? [result]
    : undefined;

const isGrid = ({ filterType }: SlideFilterItem) =>
  filterType === FilterType.MultiSelectType || filterType === FilterType.RadioType;

/** Remembers every result as confirmed, and returns the values for the server and the screen. */
export function confirmResults(items: SlideFilterItem[]): {
  values: FilterRecord;
  raw: FilterRecord;
} {
  const values: FilterRecord = {};
  const raw: FilterRecord = {};
  for (const item of items) {
    if (isGrid(item)) item.result = gridChoice(item) ?? item.result;
    if (item.filterType !== FilterType.DropDownType) values[item.key] = reportedValue(item);
    raw[item.key] = item.result;
    item.cacheResult = item.result;
  }
  return { values, raw };
}

/** What an item holds after "重置": the screen's default, a date item's initial range, or nothing. */
export function resetResult(
  item: SlideFilterItem,
  defaults: FilterRecord | undefined,
): FilterResult | undefined {
  const fallback = item.filterType === FilterType.DateType ? item.defaultResult : undefined;
  return (defaults?.[item.key] as FilterResult | undefined) || fallback;
}

/** An item's result after a pick on its option page; without an option, an empty choice. */
export function pickedResult(
  item: SlideFilterItem,
  option: FilterOption | undefined,
  position: number,
): PageChoice {
  if (item.filterType === FilterType.SelectPageType) {
    return { name: option?.codeName ?? "", index: position };
  }
  return { key: option?.codeValue, name: option?.codeName ?? "" };
}

/** Items whose options depend on another item's choice. */
export const DEPENDENT_ITEMS = {
  marketId: "cityId",
  staffId: "depId",
} as const;

export type DependentKey = keyof typeof DEPENDENT_ITEMS;

export const isDependent = (key: string): key is DependentKey => key in DEPENDENT_ITEMS;
