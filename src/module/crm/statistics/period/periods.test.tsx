/*
 * Checks the computed periods and both rows of tabs on a set date, mainly at the edges: month
 * ends, Sundays, the new year and midnight. Each test starts on 2024-05-19 and may move the clock
 * on.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { DailyDateTabs } from "./DailyDateTabs";
import { DateTabs } from "./DateTabs";
import { asDateItem, defaultDateOption, getDateOptions } from "./dateOptions";
import { getDateRange } from "./dateRange";

/**
 * Without `useFakeTimers` this replaces only the date, so the timers that `findByText` waits on
 * still run. The text has no zone and is read as local time; at 23:30 the UTC date is already the
 * next day in zones west of Greenwich, which would expose dates taken from UTC.
 */
const today = (day: string) => vi.setSystemTime(new Date(`${day}T23:30:00`));
const press = (name: string) => fireEvent.click(screen.getByRole("tab", { name }));
/**
 * Undefined when no tab is selected, as after a choice in the calendar.
 */
const active = () => screen.queryByRole("tab", { selected: true })?.textContent;

beforeEach(() => today("2024-05-19"));
afterEach(() => vi.useRealTimers());

// 2024-05-19 is a Sunday, so a week that began on Sunday would start on the 19th and not on the
// 13th.
it("periods end on their last day, and a week on Sunday", () => {
  expect(getDateOptions().map(({ startDate, endDate }) => `${startDate} ${endDate}`)).toEqual([
    "2024-01-01 2024-12-31",
    "2024-05-01 2024-05-31",
    "2024-05-13 2024-05-19",
    "2024-05-19 2024-05-19",
  ]);
});

// The first case catches plain month arithmetic, where 31 February would roll over into March. The
// last is a name that every object inherits, and it has to count as unknown.
it.each([
  ["2024-03-31", "lastMonth", "上月 2024-02-01 2024-02-29 lastMonth"],
  ["2024-01-01", "yesterday", "昨日 2023-12-31 2023-12-31 yesterday"],
  ["2024-01-10", "toString", "本月 2024-01-01 2024-01-31 thisMonth"],
])("on %s, %s is %s", (day, type, expected) => {
  today(day);
  // The joined text follows the order of the fields in the returned object.
  expect(Object.values(getDateRange(type)).join(" ")).toBe(expected);
});

it("a route's named period is computed for today; any other needs two dates", () => {
  const dates = { startDate: "2024-05-18", endDate: "2024-05-18" };
  // The key matches an option, so the dates of the 18th are ignored; "custom" matches none, so
  // there they are used.
  expect(asDateItem({ key: "today", label: "本日", ...dates })).toEqual(defaultDateOption());
  expect(asDateItem({ key: "custom", ...dates })).toEqual(dates);
  expect([asDateItem("today"), asDateItem({ ...dates, endDate: "x" })]).toEqual([
    undefined,
    undefined,
  ]);
});

it("rows rendered before midnight give the new day after it", () => {
  const onChange = vi.fn();
  render(<DailyDateTabs onChange={onChange} />);
  render(<DateTabs onChange={onChange} />);
  // Nothing is rendered again between this and the presses, so the handlers must compute the dates
  // themselves.
  today("2024-05-20");
  press("本日");
  press("今日");
  expect(onChange.mock.calls).toMatchObject([
    [{ key: "today", label: "本日", startDate: "2024-05-20" }],
    [{ type: "today", receivePaymentTimeEnd: "2024-05-20" }],
  ]);
  expect(defaultDateOption().startDate).toBe("2024-05-20");
});

it("a range from the calendar is only two dates, until the caller sets another item", async () => {
  const onChange = vi.fn();
  const [year, month] = getDateOptions();
  const { rerender } = render(<DailyDateTabs defaultTab={month} onChange={onChange} />, {
    wrapper: OverlayHost,
  });
  expect(active()).toBe("本月");
  fireEvent.click(screen.getByText("24-05-01～24-05-31"));
  fireEvent.click(await screen.findByText("上周"));
  // Seen from Sunday the 19th, last week runs from the 6th to the 12th.
  expect(onChange.mock.calls).toEqual([[{ startDate: "2024-05-06", endDate: "2024-05-12" }]]);
  expect(screen.getByText("24-05-06～24-05-12")).toBeTruthy();
  expect([active(), screen.queryByRole("dialog")]).toEqual([undefined, null]);

  // The first render had no `dateTab`, so this one counts as a change and replaces the calendar's
  // range.
  rerender(<DailyDateTabs dateTab={year} onChange={onChange} />);
  expect(active()).toBe("本年");
});

it("自定义 is left to the caller", () => {
  const [onChange, onPressCustom] = [vi.fn(), vi.fn()];
  render(<DateTabs onChange={onChange} onPressCustom={onPressCustom} />);
  press("自定义");
  expect([active(), onChange.mock.calls, onPressCustom.mock.calls]).toEqual(["自定义", [], [[]]]);
});
