/*
 * Turns a named period into a label and the two payment dates. `PERIODS` holds a function for each
 * type's dates, so they are computed when `getDateRange` is called and not when the module loads.
 */
import { DateChooseMode, type Period, periodAt } from "@/component/calendar/period";

export enum DateType {
  Yesterday = "yesterday",
  Today = "today",
  LastMonth = "lastMonth",
  ThisMonth = "thisMonth",
  ThisYear = "thisYear",
  Custom = "custom",
}

/** A period of the performance screens. */
export interface DateRange {
  label: string;
  receivePaymentTimeBegin: string;
  receivePaymentTimeEnd: string;
  type: DateType;
}

const { day, month, year } = DateChooseMode;

/**
 * The second argument counts periods back from now: on 2024-03-31, month -1 runs from 2024-02-01
 * to 2024-02-29.
 */
const PERIODS: Record<DateType, [label: string, dates: () => Period]> = {
  [DateType.Yesterday]: ["昨日", () => periodAt(day, -1)],
  [DateType.Today]: ["今日", () => periodAt(day, 0)],
  [DateType.LastMonth]: ["上月", () => periodAt(month, -1)],
  [DateType.ThisMonth]: ["本月", () => periodAt(month, 0)],
  [DateType.ThisYear]: ["本年", () => periodAt(year, 0)],
  [DateType.Custom]: ["自定义", () => ({ startDate: "", endDate: "" })],
};

/**
 * The enum's order of declaration, which `DateTabs` shows by default.
 */
export const DATE_TYPES: readonly DateType[] = Object.values(DateType);

/** A period's dates as of today. An unknown type means this month. */
export function getDateRange(wanted?: unknown): DateRange {
  // Searching the list keeps out names that every object inherits: `PERIODS["toString"]` would
  // find a function, whereas here it falls back to this month.
  const type = DATE_TYPES.find((known) => known === wanted) ?? DateType.ThisMonth;
  const [label, dates] = PERIODS[type];
  const { startDate, endDate } = dates();
  return { label, receivePaymentTimeBegin: startDate, receivePaymentTimeEnd: endDate, type };
}
