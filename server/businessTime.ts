/** The server runs on UTC+8, which has no daylight saving time. */
const ZONE = 8 * 3_600_000;
export const DAY = 86_400_000;
/** The market's opening hours, in milliseconds after midnight. */
export const OPENING = 7 * 3_600_000;
export const CLOSING = 19 * 3_600_000;

const local = (at: number) => new Date(at + ZONE).toISOString();

export const dayOf = (at: number): string => local(at).slice(0, 10);
export const dateTimeOf = (at: number): string => local(at).slice(0, 19).replace("T", " ");
export const startOfDay = (at: number): number => Math.floor((at + ZONE) / DAY) * DAY - ZONE;
/** Counts midnights: 0 on the same day, 1 from any time yesterday to today. */
export const daysBetween = (earlier: number, later: number): number =>
  (startOfDay(later) - startOfDay(earlier)) / DAY;
/** The start of a day written "YYYY-MM-DD"; NaN if there is no such day. */
export function dayStart(day: string): number {
  const at = /^\d{4}-\d\d-\d\d$/.test(day) ? Date.parse(`${day}T00:00:00+08:00`) : Number.NaN;
  return dayOf(Number.isNaN(at) ? 0 : at) === day ? at : Number.NaN;
}
