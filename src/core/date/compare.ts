import { type DateValue, dayjs } from "./dayjs";
import { plainTime } from "./parse";

export const compareUtils = {
  /** Whether the first is later; false when one of them can't be read. */
  comparerDate: (a: DateValue, b: DateValue) => plainTime(a) > plainTime(b),
  isBefore: (a: DateValue, b: DateValue) => dayjs(a).isBefore(dayjs(b)),
  isToday: (value: DateValue) => !!value && dayjs(value).isSame(dayjs(), "day"),
  /** Whole days from the first to the second. */
  daysBetween: (a: DateValue, b: DateValue) => dayjs(b).diff(dayjs(a), "day"),
  /** Whole days from the beginning of today. */
  getDiffDayWithNow: (value: DateValue) => dayjs(value).diff(dayjs().startOf("day"), "day"),
};
