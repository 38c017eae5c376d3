/*
 * Checks the UTC+8 moment strings: how a start is taken from a day, an instant or nothing, and how
 * a turned wheel ends on a day that exists.
 */
import { afterEach, expect, it, vi } from "vitest";
import { onRealDay, startingMoment, turnMoment } from "./businessMoment";

afterEach(() => void vi.useRealTimers());

it.each([
  ["2026-03-05", "2026-03-05T12:00:00.000+08:00"],
  ["2026-03-05T16:30:20Z", "2026-03-06T00:30:20.000+08:00"],
  ["", "2027-01-01T01:00:00.000+08:00"],
  [undefined, "2027-01-01T01:00:00.000+08:00"],
])("starts from %j at %s", (value, moment) => {
  // In UTC+8 this instant is already 01:00 on 1 January 2027, so a start built from the UTC date
  // would show the wrong year.
  vi.useFakeTimers({ now: Date.parse("2026-12-31T17:00:00Z") });
  expect(startingMoment(value)).toBe(moment);
});

it.each([
  ["2028-01-31T00:30:20.500+08:00", "month", 2, "2028-02-29T00:30:00.000+08:00"],
  ["2028-02-29T23:59:00.000+08:00", "year", 2027, "2027-02-28T23:59:00.000+08:00"],
] as const)("turns %s to the %s %i on a day that exists", (moment, part, value, turned) => {
  expect(onRealDay(turnMoment(moment, part, value))).toBe(turned);
});

it("comes back to the 31st after a shorter month", () => {
  // Holds "2026-04-31" on purpose: had the day been cut to 30 here, turning back to March could
  // not return the 31st.
  const april = turnMoment("2026-05-31T12:00:00.000+08:00", "month", 4);
  expect(onRealDay(turnMoment(april, "month", 3))).toBe("2026-03-31T12:00:00.000+08:00");
});
