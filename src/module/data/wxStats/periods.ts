import { dateUtils } from "@/core/date/dateUtils";

export enum DateType {
  Today = "today",
  Yesterday = "yesterday",
  Last7Days = "last7days",
  Last30Days = "last30days",
  Custom = "custom",
}

/** Days written "YYYY-MM-DD", both ends included. */
export interface DateRange {
  startDate: string;
  endDate: string;
}

const DAYS_BACK: Partial<Record<DateType, [start: number, end: number]>> = {
  [DateType.Today]: [0, 0],
  [DateType.Yesterday]: [1, 1],
  [DateType.Last7Days]: [6, 0],
  [DateType.Last30Days]: [29, 0],
};

/** By the phone's own calendar, not in business days. A custom period has no range of its own. */
export function rangeOf(dateType: DateType, now: number): DateRange | undefined {
  const back = DAYS_BACK[dateType];
  return back && { startDate: dayBefore(now, back[0]), endDate: dayBefore(now, back[1]) };
}

function dayBefore(now: number, days: number): string {
  const date = new Date(now);
  date.setDate(date.getDate() - days);
  return dateUtils.formatDate(date);
}
