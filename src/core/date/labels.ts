import { type DateValue, dayjs, inPattern } from "./dayjs";

const WEEKDAYS = "日一二三四五六";

/** "周日" to "周六"; empty for what can't be read. */
export function getWeek(value: DateValue = new Date()): string {
  const day = dayjs(value);
  return day.isValid() ? `周${WEEKDAYS[day.day()]}` : "";
}

/** How many calendar days ago a value was. */
const daysAgo = (value: DateValue) =>
  dayjs().startOf("day").diff(dayjs(value).startOf("day"), "day");

const RECENT_DAYS = ["今天", "昨天", "前天"];

/** "今天", "昨天" or "前天", else the date, without the year if it is this year's. */
export function formatDisplayDateTxt(value: DateValue): string {
  const recent = RECENT_DAYS[daysAgo(value)];
  if (value && recent) return recent;
  return inPattern(value, dayjs(value).year() === dayjs().year() ? "MM-DD" : "YY-MM-DD");
}

function recentDateString(text: string): string {
  const recent = ["今天", "昨天"][daysAgo(text)];
  return (text && recent) || inPattern(text, "MM-DD");
}

export const labelUtils = {
  recentDateString,
  dateChStr: (text: string) => `${recentDateString(text)} ${inPattern(text, "HH:mm")}`.trim(),
  formatDisplayDate: (value: DateValue) =>
    `${formatDisplayDateTxt(value)} ${inPattern(value, "HH:mm")}`.trim(),
  formatDisplayDateTxt,
  getWeek,
  getWeekFromDate: (text: string | null | undefined) =>
    text ? getWeek(text).replace("周", "星期") : "",
};
