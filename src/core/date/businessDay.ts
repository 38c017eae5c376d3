import { plainTime } from "./parse";

// The company's days run in UTC+8 wherever the phone is. A day is a string "YYYY-MM-DD", and the
// empty string stands for no day. `dateUtils` follows the phone's own clock instead.

const DAY_MS = 86_400_000;
const OFFSET_MS = 8 * 3_600_000;

/** A date, milliseconds since 1970, or a string with a date and a time. */
export type Instant = Date | number | string;

const isoDay = (time: number) => new Date(time).toISOString().slice(0, 10);

/** Whether a string names a real day of the calendar. */
export function isFollowupDay(text: unknown): text is string {
  if (typeof text !== "string" || !/^\d{4}-\d\d-\d\d$/.test(text)) return false;
  const time = Date.parse(text);
  return !Number.isNaN(time) && isoDay(time) === text;
}

/** The instant in UTC+8 as "YYYY-MM-DDTHH:mm:ss.sss+08:00"; empty if it can't be read. */
export function contactTimestamp(value: Instant): string {
  const shifted = new Date(plainTime(value) + OFFSET_MS);
  return Number.isNaN(shifted.getTime()) ? "" : shifted.toISOString().replace("Z", "+08:00");
}

/** The business day of an instant; a string that is already a day stays as it is. */
export function shanghaiDay(value: Instant = Date.now()): string {
  if (typeof value === "string" && /^\d{4}-\d\d-\d\d$/.test(value)) {
    return isFollowupDay(value) ? value : "";
  }
  return contactTimestamp(value).slice(0, 10);
}

/** The business day of a value, or today if the value gives none. */
export function businessToday(value?: Instant | null): string {
  return shanghaiDay(value || "") || shanghaiDay();
}

/** The day `count` calendar days later; weekends and holidays count. */
export function addBusinessDays(day: string, count: number): string {
  return isFollowupDay(day) ? isoDay(Date.parse(day) + count * DAY_MS) : "";
}

/** The start of a day as the server takes it. */
export function followupDateTime(day: string): string {
  return isFollowupDay(day) ? `${day}T00:00:00.000+08:00` : "";
}

/** Milliseconds until the next business day begins. */
export function untilNextBusinessDay(now = Date.now()): number {
  return DAY_MS - ((now + OFFSET_MS) % DAY_MS);
}
