import { contactTimestamp, type Instant, isFollowupDay } from "@/core/date/businessDay";
import { twoDigits } from "@/core/numbers/twoDigits";
import { column, type DatePart, daysInMonth, type PartColumn } from "./dateParts";

// The wheels hold a moment as a string in UTC+8, "YYYY-MM-DDTHH:mm:ss.sss+08:00". A `Date` would
// use the phone's time zone, which may even lack the chosen hour.

const YEARS_BESIDE = 50;

/** Noon for a day; now for anything that is neither a day nor an instant. */
export function startingMoment(value: Instant | null | undefined): string {
  if (isFollowupDay(value)) return `${value}T12:00:00.000+08:00`;
  return contactTimestamp(value ?? "") || contactTimestamp(Date.now());
}

function partsOf(moment: string): Record<DatePart, number> {
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0] = moment.split(/\D/).map(Number);
  return { year, month, day, hour, minute };
}

/** The years on offer depend on `start`, so that they stay the same while their wheel turns. */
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

/**
 * The moment with one part changed and no seconds. Its month may lack its day, which comes back with
 * a longer month: show and send it `onRealDay`.
 */
export function turnMoment(moment: string, part: DatePart, value: number): string {
  const parts = partsOf(moment);
  parts[part] = value;
  const { year, month, day, hour, minute } = parts;
  const date = [String(year).padStart(4, "0"), twoDigits(month), twoDigits(day)].join("-");
  return `${date}T${twoDigits(hour)}:${twoDigits(minute)}:00.000+08:00`;
}

/** A day that the month lacks becomes its last. */
export function onRealDay(moment: string): string {
  const { year, month, day } = partsOf(moment);
  const last = daysInMonth(year, month - 1);
  return day > last ? turnMoment(moment, "day", last) : moment;
}
