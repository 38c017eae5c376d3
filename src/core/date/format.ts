import { type DateValue, dayjs, inPattern, kDayFormatter } from "./dayjs";
import { plainTime } from "./parse";

const SHORT_DAY = "YY-MM-DD";
const SHORT_TIME = "YY-MM-DD HH:mm";

/** Dates that are missing or can't be read become the empty string. */
export const formatUtils = {
  dateStr: (value: DateValue, pattern = kDayFormatter) => inPattern(value, pattern),
  dateStrHMS: (value: DateValue) => inPattern(value, "YYYY-MM-DD HH:mm:ss"),
  dateStrY: (value: DateValue) => inPattern(value, "YYYY"),
  formatStrDate: (value: DateValue) => inPattern(value, kDayFormatter),
  monthAndDayStr: (value: DateValue) => inPattern(value, "MM.DD"),
  formatDate: (date: Date) => inPattern(date, kDayFormatter),
  dateFromStr: (value: DateValue) => dayjs(value).toDate(),
  /** Unlike the other functions here, reads a date without a time as midnight in UTC. */
  dateToTimestamp: plainTime,

  formatDataWith(value: DateValue, kind?: string): string {
    const patterns: Partial<Record<string, string>> = { dateTime: SHORT_TIME, time: "HH:mm" };
    return inPattern(value, patterns[kind ?? ""] ?? SHORT_DAY);
  },

  /** Shortens the year and drops the seconds; a string that isn't a date comes back unchanged. */
  formatShort(text: string | null | undefined): string {
    const [, day = "", dayOfMonth, time] =
      /^\s*(\d{4}-\d\d?-(\d\d?))(?:\D+(\d\d?:\d\d))?/.exec(text ?? "") ?? [];
    const date = dayjs(time ? `${day} ${time}` : day);
    if (date.date() !== Number(dayOfMonth)) return text ?? "";
    return date.format(time ? SHORT_TIME : SHORT_DAY);
  },
};
