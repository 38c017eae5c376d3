/*
 * Drives the date chooser, the month strip and the period calendar through presses on rendered
 * elements and checks what they report. The clock stands at Friday, 10 May 2024, so that expected
 * labels, offsets and pages can be fixed values. `Report` plays the owner and collects the reports
 * in an array; the first test pops each one it has checked, so an empty array afterwards proves
 * that nothing else was reported.
 */
import { cleanup, fireEvent, render, screen, within } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { OverlayHost } from "../overlay/OverlayHost";
import { CalendarMonthStrip } from "./CalendarMonthStrip";
import { DateChooseMode, DateChooseView } from "./DateChooseView";
import { changeMode, type PeriodReport } from "./dateChoice";
import { PeriodDate } from "./PeriodDate";

beforeEach(() => {
  // Only `Date` is faked. The timers stay real because `findByRole` needs them while it waits for
  // the menu. Month 4 is May, as `Date` counts from 0.
  vi.useFakeTimers({ now: new Date(2024, 4, 10, 9), toFake: ["Date"] });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/** By label or text: searching a whole calendar by role takes seconds. */
const press = (name: string) =>
  fireEvent.click(screen.queryByLabelText(name) ?? screen.getByText(name));

/** A screen that keeps the period and hands it back. */
function Report({ reports }: { reports: PeriodReport[] }) {
  const [period, setPeriod] = useState(() => changeMode(DateChooseMode.day));
  const keep = (report: PeriodReport) => {
    reports.push(report);
    setPeriod(report);
  };
  return <DateChooseView dateParam={period} dateDidChanged={keep} />;
}

it("reports every change of the period, but not paging, nor choosing the current mode again", async () => {
  // Works only in day mode, since it opens the menu by the button's label. "按天" then stands on the
  // button and in the menu, hence the search within the menu.
  const choose = async (name: string) => {
    press("按天");
    const menu = await screen.findByRole("menu");
    fireEvent.click(within(menu).getByText(name));
  };
  const reports: PeriodReport[] = [];
  render(
    <OverlayHost>
      <Report reports={reports} />
    </OverlayHost>,
  );
  press("前一周");
  expect(reports).toEqual([]);
  // Page -1 holds the offsets -11 to -5, Monday to Sunday of the week before; its Friday is at -7.
  press("2024-05-03 周五");
  const friday = { startDate: "2024-05-03", endDate: "2024-05-03" };
  expect(reports.pop()).toEqual({ mode: 0, ...friday, offset: -7, page: -1 });

  await choose("按天");
  expect(reports).toEqual([]);
  await choose("自定义");
  expect(reports.pop()).toMatchObject({ mode: 4, startDate: "2024-05-10", showCalendar: true });
  // A shortcut gives a finished range: no offset, no page and no request to open the calendar,
  // which is why "确定" must be absent below.
  press("上周");
  expect(reports.pop()).toEqual({ mode: 4, startDate: "2024-04-29", endDate: "2024-05-05" });
  expect(screen.queryByText("确定")).toBeNull();
  expect(screen.getByText("24-04-29~24-05-05")).toBeTruthy();
});

it("pages through months without choosing one", () => {
  const onDateSelect = vi.fn();
  render(<CalendarMonthStrip onDateSelect={onDateSelect} />);
  press("下一页");
  press("下一页");
  expect(onDateSelect).not.toHaveBeenCalled();
  // Page 2 holds the offsets 5 to 7, October to December. November is 6 months after May, hence
  // the last two arguments.
  press("2024-11");
  expect(onDateSelect).toHaveBeenCalledWith("2024-11-01", "2024-11-30", 6, 2);
});

it("reports a free range as whole days, and reopens without a chosen day", () => {
  const confirmed = vi.fn();
  const moments = vi.fn();
  const panel = (visible: boolean) => (
    <PeriodDate
      visible={visible}
      onConfirm={confirmed}
      onConfirmMoment={moments}
      onCancel={() => {}}
    />
  );
  const { rerender } = render(panel(true));
  // The later day is pressed first; the range must still come out in order.
  press("2024-05-10");
  press("2024-05-03");
  press("确定");
  expect(confirmed).toHaveBeenCalledWith("2024-05-03 — 2024-05-10", "2024-05-03", "2024-05-10");
  expect(moments).toHaveBeenCalledWith(
    new Date(2024, 4, 3),
    new Date(2024, 4, 10, 23, 59, 59, 999),
  );
  // Hiding and showing the same instance must drop the chosen days, so the next "确定" brings up the
  // toast and `confirmed` stays at one call.
  rerender(panel(false));
  rerender(panel(true));
  press("确定");
  expect(toast.current?.text).toBe("请选择起止日期");
  expect(confirmed).toHaveBeenCalledOnce();
});
