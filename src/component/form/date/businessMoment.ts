import { contactTimestamp, type Instant, isFollowupDay } from "@/core/date/businessDay";
import { column, type DatePart, daysInMonth, type PartColumn } from "./dateParts";

/**
 * A moment on the wheels is its text in UTC+8, "YYYY-MM-DDTHH:mm:ss.sss+08:00". A `Date` would
 * answer in the phone's zone, which may even lack the chosen hour.
 */

const YEARS_BESIDE = 50;

/** A day starts at its noon; what is neither a day nor an instant starts now. */
export function startingMoment(value: Instant | null | undefined): string {
  if (isFollowupDay(value)) return `${value}T12:00:00.000+08:00`;
  return contactTimestamp(value ?? "") || contactTimestamp(Date.now());
}

function partsOf(moment: string): Record<DatePart, number> {
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = moment.split(/\D/).map(Number);
  return { year, month, day, hour, minute };
}

/** The years on offer lie round those of `start`, so that they stay while their wheel turns. */
export function momentColumns(moment: string, start: string, withTime: boolean): PartColumn[] {
  const { year, month, day, hour, minute } = partsOf(moment);
  const middle = partsOf(start).year;
  return [
    column("year", year, middle - YEARS_BESIDE, Math.min(middle + YEARS_BESIDE, 9999)),
    column("month", month, 1, 12),
    column("day", day, 1, daysInMonth(year, month - 1)),
    ...(withTime ? [column("hour", hour, 0, 23), column("minute", minute, 0, 59)] : []),
  ];
}

/** The moment with one part turned, on a full minute; a day that the month lacks becomes its last. */
export function turnMoment(moment: string, part: DatePart, value: number): string {
  const parts = partsOf(moment);
  parts[part] = value;
  const { year, month, day, hour, minute } = parts;
  const realDay = Math.min(day, daysInMonth(year, month - 1));
  return new Date(Date.UTC(year, month - 1, realDay, hour, minute))
    .toISOString()
    .replace("Z", "+08:00");
}
