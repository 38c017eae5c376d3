import type { Dayjs } from "dayjs";
import { dayjs, kDayFormatter } from "@/core/date/dayjs";

/** The kinds of period that a report screen can be asked for. */
export enum DateChooseMode {
  day = 0,
  week = 1,
  month = 2,
  year = 3,
  /** Any first and last day, picked in the period calendar. */
  other = 4,
}

export type StripMode = Exclude<DateChooseMode, DateChooseMode.other>;

/** A first and a last day, both part of the period, as "YYYY-MM-DD". */
export interface Period {
  startDate: string;
  endDate: string;
}

export const dayText = (day: Dayjs): string => day.format(kDayFormatter);

const between = (first: Dayjs, last: Dayjs): Period => ({
  startDate: dayText(first),
  endDate: dayText(last),
});

/**
 * The period at `offset` from the current one. The offset counts days for a day and for a week,
 * months for a month, and years for a year.
 */
export function periodAt(mode: StripMode, offset: number, today: Dayjs = dayjs()): Period {
  switch (mode) {
    case DateChooseMode.day: {
      const day = today.add(offset, "day");
      return between(day, day);
    }
    case DateChooseMode.week: {
      const first = today.startOf("week").add(offset, "day");
      return between(first, first.add(6, "day"));
    }
    case DateChooseMode.month: {
      const month = today.add(offset, "month");
      return between(month.startOf("month"), month.endOf("month"));
    }
    case DateChooseMode.year: {
      const year = today.add(offset, "year");
      return between(year.startOf("year"), year.endOf("year"));
    }
  }
}

/** Offsets of the items that a strip shows on a page; page 0 holds the current period. */
export function offsetsOnPage(mode: StripMode, page: number, today: Dayjs = dayjs()): number[] {
  if (mode === DateChooseMode.day) {
    const first = 7 * page - today.diff(today.startOf("week"), "day");
    return [0, 1, 2, 3, 4, 5, 6].map((day) => first + day);
  }
  const unit = mode === DateChooseMode.week ? 7 : 1;
  return [-1, 0, 1].map((item) => (3 * page + item) * unit);
}

export interface Shortcut extends Period {
  key: string;
  label: string;
}

/** Yesterday, last week and last month, as seen from `today`. */
export function defaultShortcuts(today: Dayjs = dayjs()): Shortcut[] {
  return [
    { key: "yesterday", label: "昨日", ...periodAt(DateChooseMode.day, -1, today) },
    { key: "lastWeek", label: "上周", ...periodAt(DateChooseMode.week, -7, today) },
    { key: "lastMonth", label: "上月", ...periodAt(DateChooseMode.month, -1, today) },
  ];
}
