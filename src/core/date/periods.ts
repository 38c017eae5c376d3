import type { ManipulateType, OpUnitType } from "dayjs";
import { type DateValue, dayjs, inPattern, kDayFormatter } from "./dayjs";

const startOf = (unit: OpUnitType) => () => dayjs().startOf(unit).format(kDayFormatter);
const endOf = (unit: OpUnitType) => () => dayjs().endOf(unit).format(kDayFormatter);
const monthOf = (year: number, month: number) => dayjs(new Date(year, month - 1, 1));

/** A day that the earlier month lacks becomes that month's last day. */
function before(count: number, unit: ManipulateType, date: DateValue, pattern: string): string {
  return date ? inPattern(dayjs(date).subtract(count, unit), pattern) : "";
}

export const periodUtils = {
  weekStartDate: startOf("week"),
  weekEndDate: endOf("week"),
  monthStartDate: startOf("month"),
  monthEndDate: endOf("month"),
  yearStartDate: startOf("year"),
  yearEndDate: endOf("year"),

  monthStartDateBefore: (months = 1, pattern = kDayFormatter) =>
    dayjs().subtract(months, "month").startOf("month").format(pattern),
  monthEndDateBefore: (months = 1, pattern = kDayFormatter) =>
    dayjs().subtract(months, "month").endOf("month").format(pattern),

  /** Months count from 1 here. */
  getMonthBeginDay: (year: number, month: number) => monthOf(year, month).format(kDayFormatter),
  getMonthLastDay: (year: number, month: number) =>
    monthOf(year, month).endOf("month").format(kDayFormatter),

  dateBefore: (days = 1, date: DateValue = new Date(), pattern = kDayFormatter) =>
    before(days, "day", date, pattern),
  getNDaysAfterNow: (days = 1, pattern = kDayFormatter) => dayjs().add(days, "day").format(pattern),
  dateHalfYearBefore: (date: DateValue = new Date(), pattern = kDayFormatter) =>
    before(6, "month", date, pattern),
  date3MonthBefore: (date: DateValue = new Date(), pattern = kDayFormatter) =>
    before(3, "month", date, pattern),

  /** The days strictly between two days. */
  dateDiff(start: string | null | undefined, end: string | null | undefined): string[] {
    const days: string[] = [];
    if (!start || !end) return days;
    const last = dayjs(end);
    for (let day = dayjs(start).add(1, "day"); day.isBefore(last); day = day.add(1, "day")) {
      days.push(day.format(kDayFormatter));
    }
    return days;
  },
};
