import type { Period } from "./period";

/** The days chosen so far as "YYYY-MM-DD", or "" for none. */
export interface DayRange {
  start: string;
  end: string;
}

export const NO_DAYS: DayRange = { start: "", end: "" };

/** The range after a press on `day`. These strings sort in the order of their days. */
export function pressDay({ start, end }: DayRange, day: string): DayRange {
  if (!start) return { start: day, end: "" };
  if (day === start) return { start: "", end };
  if (!end) return day < start ? { start: day, end: start } : { start, end: day };
  if (day === end) return { start, end: "" };
  return day < start ? { start: day, end } : { start, end: day };
}

/** The period that the range stands for; a single day is a period of its own. */
export function chosenPeriod({ start, end }: DayRange): Period | null {
  if (!start && !end) return null;
  return { startDate: start || end, endDate: end || start };
}

/** "single": the only day chosen so far. */
export type DayMark = "single" | "start" | "end" | "between";

export function dayMark({ start, end }: DayRange, day: string): DayMark | undefined {
  if (day === start) return end ? "start" : "single";
  if (day === end) return start ? "end" : "single";
  return start && end && start < day && day < end ? "between" : undefined;
}
