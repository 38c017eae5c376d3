/*
 * Checks the column limits, the clamping and the part changes behind the Gregorian wheel. The
 * strings carry no offset, so they are read as local time, just as the functions under test read
 * their dates.
 */
import { describe, expect, it } from "vitest";
import { dayColumns, timeColumns, withinRange, withPart } from "./dateParts";

const at = (text: string) => new Date(text);
/**
 * Reduces each column to its first and last label, such as "03月-12月", which is enough to show its
 * limits.
 */
const ends = (date: string, min: string, max: string) =>
  dayColumns(at(date), at(min), at(max)).map(
    ({ options }) => `${options[0]?.label}-${options.at(-1)?.label}`,
  );

describe("the date wheel", () => {
  it("offers only the days between the earliest and the latest", () => {
    // The limits cut months only in the first and last year, and days only in the first and last
    // month: February 2028 lies between them and keeps all its 29 days.
    const [min, max] = ["2025-03-08T10:00", "2031-02-01T23:59"];
    expect(ends("2025-03-20T00:00", min, max)).toEqual(["2025年-2031年", "03月-12月", "08日-31日"]);
    expect(ends("2028-02-10T00:00", min, max)).toEqual(["2025年-2031年", "01月-12月", "01日-29日"]);
    expect(ends("2031-02-01T00:00", min, max)).toEqual(["2025年-2031年", "01月-02月", "01日-01日"]);
    expect(withinRange(at("2024-01-01T00:00"), at(min), at(max))).toEqual(at(min));
    expect(timeColumns(at("2025-03-08T09:30")).map(({ value }) => value)).toEqual([9, 30]);
  });

  it.each([
    ["2025-01-31T08:00", "month", 2, "2025-02-28T08:00"],
    ["2024-02-29T08:00", "year", 2025, "2025-02-28T08:00"],
    ["2025-01-31T08:00", "day", 3, "2025-01-03T08:00"],
    ["2025-01-31T08:00", "minute", 45, "2025-01-31T08:45"],
  ] as const)("turns %s by its %s to %i", (date, part, value, expected) => {
    expect(withPart(at(date), part, value)).toEqual(at(expected));
  });
});
