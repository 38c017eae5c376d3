import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { dateUtils } from "./dateUtils";
import { getGroupedData } from "./dayGroups";

const at = (local: string) => vi.setSystemTime(new Date(local));

beforeEach(() => {
  vi.useFakeTimers();
  at("2024-05-10T08:00");
});
afterEach(() => void vi.useRealTimers());

it.each([
  ["2024-01-01T08:00", "2023-12-31 23:30", "昨天 23:30", "昨天", "昨天"],
  ["2024-01-03T08:00", "2023-12-30 10:00", "23-12-30 10:00", "23-12-30", "12-30"],
  ["2024-05-10T00:01", "2024-05-08 23:59", "前天 23:59", "前天", "05-08"],
  ["2024-05-10T23:59", "2024-05-10 00:00", "今天 00:00", "今天", "今天"],
  ["2024-05-10T08:00", "2024-05-07 09:05", "05-07 09:05", "05-07", "05-07"],
  ["2024-05-10T08:00", "2024-05-11 07:00", "05-11 07:00", "05-11", "05-11"],
])('at %s, %s is shown as "%s"', (now, value, withTime, day, recent) => {
  at(now);
  expect(dateUtils.formatDisplayDate(value)).toBe(withTime);
  expect(dateUtils.formatDisplayDateTxt(value)).toBe(day);
  expect(dateUtils.recentDateString(value)).toBe(recent);
  expect(dateUtils.dateChStr(value)).toBe(`${recent} ${value.slice(11)}`);
});

it.each([
  ["2024-05-12T23:00", "2024-05-06", "2024-05-12"],
  ["2024-05-13T00:00", "2024-05-13", "2024-05-19"],
  ["2025-01-01T12:00", "2024-12-30", "2025-01-05"],
])("has weeks from Monday to Sunday: %s", (now, first, last) => {
  at(now);
  expect([dateUtils.weekStartDate(), dateUtils.weekEndDate()]).toEqual([first, last]);
});

it("knows how long months are", () => {
  at("2024-03-31T12:00");
  expect([dateUtils.monthStartDateBefore(), dateUtils.monthEndDateBefore()]).toEqual([
    "2024-02-01",
    "2024-02-29",
  ]);
  expect(dateUtils.monthEndDateBefore(13)).toBe("2023-02-28");
  expect(dateUtils.dateHalfYearBefore("2023-08-31")).toBe("2023-02-28");
  expect(dateUtils.date3MonthBefore("2024-05-31", "MM/DD")).toBe("02/29");
  expect(dateUtils.getMonthBeginDay(2024, 2)).toBe("2024-02-01");
  expect(dateUtils.getMonthLastDay(2024, 2)).toBe("2024-02-29");
  expect(dateUtils.dateBefore(1, "2024-03-01")).toBe("2024-02-29");
  expect(dateUtils.getMonth()).toBe(2);
});

it("gives the days between two days", () => {
  expect(dateUtils.dateDiff("2024-02-28", "2024-03-02")).toEqual(["2024-02-29", "2024-03-01"]);
  for (const [start, end] of [
    ["2024-05-01", "2024-05-02"],
    ["2024-05-02", "2024-05-01"],
    ["", "2024-05-01"],
    ["nonsense", "2024-05-01"],
  ]) {
    expect(dateUtils.dateDiff(start, end)).toEqual([]);
  }
});

it("counts whole days, and compares dates", () => {
  expect(dateUtils.daysBetween("2024-01-01", "2024-12-31 23:59:59")).toBe(365);
  const fromToday = ["2024-05-09 10:00", "2024-05-08 10:00", "2024-05-11 10:00"];
  expect(fromToday.map(dateUtils.getDiffDayWithNow)).toEqual([0, -1, 1]);
  expect(dateUtils.comparerDate("2024-05-10 09:00", "2024-05-10 08:59")).toBe(true);
  expect(dateUtils.comparerDate("2024-05-10", "no date")).toBe(false);
  expect(dateUtils.isToday("2024-05-10 23:59")).toBe(true);
  expect(dateUtils.isToday(undefined)).toBe(false);
});

it.each([
  ["2024-05-10 09:30:00", "24-05-10 09:30"],
  ["2024-05-10T9:30", "24-05-10 09:30"],
  ["2024-05-10", "24-05-10"],
  ["2024-02-30", "2024-02-30"],
  ["20240510", "20240510"],
  ["待定", "待定"],
  ["", ""],
])("the short form of %j is %j", (text, short) => {
  expect(dateUtils.formatShort(text)).toBe(short);
});

it("shows nothing for no date and for what can't be read", () => {
  for (const value of ["", undefined, null, 0, "待定"]) {
    expect(dateUtils.dateStr(value) + dateUtils.formatDisplayDate(value)).toBe("");
    expect(dateUtils.formatDataWith(value, "time")).toBe("");
  }
  expect(dateUtils.formatDataWith("2024-05-10 09:30", "dateTime")).toBe("24-05-10 09:30");
  expect([dateUtils.getYMW(), dateUtils.getWeekFromDate("2024-05-12")]).toEqual([
    "2024-05-10 周五",
    "星期日",
  ]);
});

it.each([
  [3725, "01:02:05", "1小时2分5秒"],
  [65, "01:05", "1分5秒"],
  [3600, "01:00:00", "1小时"],
  [3601, "01:00:01", "1小时0分1秒"],
  [3660, "01:01:00", "1小时1分"],
  [0.5, "00:00", "0秒"],
  [0, "", ""],
  [Number.NaN, "", ""],
])("writes %s seconds", (seconds, digital, words) => {
  expect(dateUtils.secondsToMS(seconds)).toBe(digital);
  expect(dateUtils.secondsToMS(seconds, "text")).toBe(words);
});

it("writes milliseconds with hours, or as minutes and seconds alone", () => {
  expect([0, 1000, 65_000].map(dateUtils.millisecondsToHMS)).toEqual([
    "00:00:00",
    "0:00:01",
    "0:01:05",
  ]);
  expect([-1, 65_000, 4_200_000].map(dateUtils.millisecondsToMS)).toEqual([
    "00:00",
    "01:05",
    "70:00",
  ]);
});

it("groups rows by day in the order in which the days occur", () => {
  const rows = ["2024-05-09 10:00", "2024-05-10 09:00", "2024-05-09 08:00"].map(
    (followDate, id) => ({ id, followDate }),
  );
  expect(getGroupedData(rows)).toEqual([
    { id: 0, dateTitle: "昨天", list: [rows[0], rows[2]] },
    { id: 1, dateTitle: "今天", list: [rows[1]] },
  ]);
});
