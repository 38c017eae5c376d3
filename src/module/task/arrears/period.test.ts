/*
 * Checks month ranges, the order of a custom period's ends and the reading of days, with the
 * current day passed in where ranges depend on it.
 */
import { expect, test } from "vitest";
import { inOrder, type PeriodValue, parseDate, periodLabel, withType } from "./period";

const march: PeriodValue = { type: "thisMonth", prodate1: "2024-03-01", prodate2: "2024-03-10" };

// `Date` counts months from 0, so the first case is 31 March 2024, in a leap year; the second
// crosses into the previous year.
test.each([
  ["lastMonth", new Date(2024, 2, 31), "2024-02-01", "2024-02-29"],
  ["lastMonth", new Date(2024, 0, 10), "2023-12-01", "2023-12-31"],
  ["thisMonth", new Date(2024, 2, 15, 23, 59), "2024-03-01", "2024-03-15"],
  ["custom", new Date(2025, 0, 1), "2024-03-01", "2024-03-10"],
] as const)("%s on %s is %s to %s by the phone's calendar", (type, now, prodate1, prodate2) => {
  expect(withType(march, type, now)).toEqual({ type, prodate1, prodate2 });
});

// 20 March lies past the end on the 10th, so both ends move to the 20th.
test.each([
  ["prodate1", "2024-03-05", "03-05~03-10"],
  ["prodate1", "2024-03-20", "03-20~03-20"],
  ["prodate2", "2024-02-11", "02-11~02-11"],
] as const)("setting %s to %s makes the custom period %s", (end, day, label) => {
  expect(periodLabel(inOrder({ ...march, type: "custom", [end]: day }, end))).toBe(label);
});

test("a day is read in the phone's zone, and anything else is now", () => {
  expect(parseDate("2024-3-5")).toEqual(new Date(2024, 2, 5));
  expect(Date.now() - parseDate("2024/03/05").getTime()).toBeLessThan(60_000);
});
