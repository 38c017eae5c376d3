import {
  contactTimestamp,
  type Instant,
  isFollowupDay,
  shanghaiDay,
} from "@/core/date/businessDay";

// How the task plan writes its days and times, which run in UTC+8 wherever the phone is.

const UNKNOWN_DAY = "日期待核实";
const WEEKDAYS = ["周日", "周一", "周二", "周三", "周四", "周五", "周六"];

/** As "5月1日". */
export const formatShortDay = (day: string): string =>
  `${Number(day.slice(5, 7))}月${Number(day.slice(8))}日`;

/** As "2024年5月1日周三". */
export function formatFollowupDay(day: string): string {
  if (!isFollowupDay(day)) return UNKNOWN_DAY;
  return `${day.slice(0, 4)}年${formatShortDay(day)}${WEEKDAYS[new Date(day).getUTCDay()]}`;
}

export const formatFollowupDate = (value: Instant): string => formatFollowupDay(shanghaiDay(value));

/** A string without a time zone is ambiguous, so it doesn't count as a time. */
function planStamp(value: Instant | null | undefined): string {
  const lacksZone = typeof value === "string" && !/(Z|[+-]\d\d:\d\d)$/.test(value);
  return !value || lacksZone ? "" : contactTimestamp(value);
}

/** As "2024-05-02 00:30". */
export const formatPlanTime = (value: Instant | null | undefined): string =>
  planStamp(value).slice(0, 16).replace("T", " ") || "时间待核实";

export const formatPlanDate = (value: Instant | null | undefined): string =>
  planStamp(value).slice(0, 10) || UNKNOWN_DAY;
