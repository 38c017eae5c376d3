import { contactTimestamp, shanghaiDay } from "@/core/date/businessDay";
import { isoTime } from "@/core/date/parse";

// The dates on Renka cards. They are the company's, in UTC+8, wherever the phone is.

const STAMP = /^\d{4}-\d\d-\d\d(T\d\d:\d\d(?::\d\d(?:\.\d{1,9})?)?(Z|[+-]\d\d:\d\d)?)?$/;

/** "YYYY-MM-DD HH:mm", or the day alone when no time was given; empty for what is neither. */
export function shanghaiStamp(value: unknown): string {
  const match = typeof value === "string" && STAMP.exec(value.trim().replace(" ", "T"));
  if (!match) return "";
  const [written, time, zone] = match;
  if (!time) return shanghaiDay(written);
  const instant = isoTime(zone ? written : `${written}+08:00`);
  return contactTimestamp(instant).slice(0, 16).replace("T", " ");
}

export const currentShanghaiYear = (): number => Number(shanghaiDay().slice(0, 4));

/** "5月3日", with the year if it isn't `year`. */
export function dateLabel(isoDate: string, year: number): string {
  const [own, month, day] = isoDate.slice(0, 10).split("-").map(Number);
  return `${own === year ? "" : `${own}年`}${month}月${day}日`;
}
