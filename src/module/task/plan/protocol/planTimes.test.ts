/*
 * Pins the texts of the plan's formatters: an instant is written in UTC+8, and input that names no
 * certain instant or day gets a placeholder.
 */
import { expect, it } from "vitest";
import { formatFollowupDay, formatPlanDate, formatPlanTime } from "./planTimes";

// 16:30 UTC plus eight hours is 00:30 of the next day, so the date moves too.
it.each<readonly [string | number | null, string, string]>([
  ["2024-05-01T16:30:00Z", "2024-05-02 00:30", "2024-05-02"],
  ["2024-05-01T23:30:00.000+08:00", "2024-05-01 23:30", "2024-05-01"],
  [Date.UTC(2024, 4, 1), "2024-05-01 08:00", "2024-05-01"],
  ...["2024-05-01T16:30:00", "2024-05-01", "2024-02-30T00:00:00Z", "", 0, null].map(
    (odd) => [odd, "时间待核实", "日期待核实"] as const,
  ),
])("writes %s in UTC+8, if it is an instant", (value, time, date) => {
  expect([formatPlanTime(value), formatPlanDate(value)]).toEqual([time, date]);
});

it("writes a day with its weekday", () => {
  expect(["2024-05-01", "2024-12-29", "2023-02-29"].map(formatFollowupDay)).toEqual([
    "2024年5月1日周三",
    "2024年12月29日周日",
    "日期待核实",
  ]);
});
