/*
 * Checks the date calculations behind the choosers without rendering anything: periods by offset,
 * the offsets on a page, the shortcuts, the presses that build a free range, and the title text.
 * The clock stands at Friday, 10 May 2024, for calls that leave `today` to its default; where the
 * weekday or the length of a month matters, the test passes a day of its own. The expected weeks
 * run from Monday to Sunday.
 */
import dayjs from "dayjs";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { changeMode, periodText } from "./dateChoice";
import { chosenPeriod, dayMark, NO_DAYS, pressDay } from "./dayRange";
import { DateChooseMode, defaultShortcuts, offsetsOnPage, periodAt } from "./period";

const { day, week, month, year, other } = DateChooseMode;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 4, 10, 9) });
});

afterEach(() => {
  vi.useRealTimers();
});

// A week's offset counts days: 14 from Monday, 6 May, gives 20 May. A month's offset counts
// months: -3 from May gives February, with 29 days in 2024.
test.each([
  ["a day before", day, -1, "2024-05-09", "2024-05-09"],
  ["the week two weeks ahead", week, 14, "2024-05-20", "2024-05-26"],
  ["the month half a year ahead", month, 6, "2024-11-01", "2024-11-30"],
  ["a leap February", month, -3, "2024-02-01", "2024-02-29"],
  ["last year", year, -1, "2023-01-01", "2023-12-31"],
] as const)("a period by its offset: %s", (_, mode, offset, startDate, endDate) => {
  expect(periodAt(mode, offset)).toEqual({ startDate, endDate });
});

test("each page holds a week of days or three periods", () => {
  // 12 May is a Sunday, 6 days after its Monday, so the page starts at 7 * 0 - 6 = -6.
  expect(offsetsOnPage(day, 0, dayjs("2024-05-12"))).toEqual([-6, -5, -4, -3, -2, -1, 0]);
  // 13 May is a Monday, so nothing is subtracted: 7 * 1 - 0 = 7.
  expect(offsetsOnPage(day, 1, dayjs("2024-05-13"))[0]).toBe(7);
  expect(offsetsOnPage(week, 1)).toEqual([14, 21, 28]);
  // Three weeks to a page: (3 * -1 - 1) * 7 = -28 for the first.
  expect(offsetsOnPage(week, -1)).toEqual([-28, -21, -14]);
  expect(offsetsOnPage(month, 2)).toEqual([5, 6, 7]);
});

// A Sunday still belongs to the week that began six days earlier, so one day's difference moves
// "last week" by seven days.
test.each([
  ["2024-05-13", "2024-05-06", "2024-05-12"],
  ["2024-05-12", "2024-04-29", "2024-05-05"],
])("last week as asked on %s", (today, startDate, endDate) => {
  expect(defaultShortcuts(dayjs(today))[1]).toMatchObject({ label: "上周", startDate, endDate });
});

// February has no day 31: dayjs goes back to 28 February, and the month's bounds are taken from
// there.
test("last month as asked on 31 March ends in February", () => {
  expect(defaultShortcuts(dayjs("2023-03-31"))[2]).toMatchObject({
    startDate: "2023-02-01",
    endDate: "2023-02-28",
  });
});

// Columns: the case, the days pressed before, the day pressed now, and the expected start and end.
// Pressing the start again clears only the start; the press after that begins a new range and
// drops the old end.
test.each([
  ["the first day", [], "10", "10", ""],
  ["an earlier second day", ["10"], "03", "03", "10"],
  ["a day between", ["03", "10"], "06", "03", "06"],
  ["a day before", ["03", "10"], "01", "01", "10"],
  ["a day after", ["03", "10"], "20", "03", "20"],
  ["the start again", ["03", "10"], "03", "", "10"],
  ["a new start after that", ["03", "10", "03"], "12", "12", ""],
  ["the end again", ["03", "10"], "10", "03", ""],
])("pressing %s", (_, before, pressed, start, end) => {
  const date = (text: string) => text && `2024-05-${text}`;
  // Replays the earlier presses from `NO_DAYS`, so each starting state is one that presses can
  // really produce.
  const range = [...before, pressed].reduce((days, text) => pressDay(days, date(text)), NO_DAYS);
  expect(range).toEqual({ start: date(start), end: date(end) });
});

test("a single day is a period, and only days between both ends are marked as between", () => {
  expect(chosenPeriod(NO_DAYS)).toBeNull();
  // With only an end left, that day serves as both ends of the period.
  expect(chosenPeriod({ start: "", end: "2024-05-10" })).toEqual(periodAt(day, 0));
  const range = { start: "2024-04-30", end: "2024-05-02" };
  const days = ["2024-04-29", "2024-04-30", "2024-05-01", "2024-05-02"];
  // The range crosses the end of a month, where comparing the strings must still follow the order
  // of the days.
  expect(days.map((text) => dayMark(range, text))).toEqual([undefined, "start", "between", "end"]);
  expect(dayMark({ ...range, end: "" }, "2024-04-30")).toBe("single");
});

test("a new mode starts with the current period and shows it in its own format", () => {
  expect([day, week, month, year, other].map((mode) => periodText(changeMode(mode)))).toEqual([
    "24-05-10 周五",
    "24-05-06 ～ 24-05-12",
    "2024-05",
    "2024",
    "24-05-10 ～ 24-05-10",
  ]);
  expect(changeMode(other)).toEqual({
    mode: 4,
    startDate: "2024-05-10",
    endDate: "2024-05-10",
    offset: 0,
    page: 0,
    showCalendar: true,
  });
});
