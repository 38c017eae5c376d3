/*
 * Checks how the two days of a custom period follow the month wheel, through the rendered sheet
 * and with today fixed at 2026-06-15. Each test opens the sheet, clicks wheel rows and reads both
 * days from the tabs.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { PeriodPickerSheet } from "./PeriodPickerSheet";

/**
 * The pattern must match a whole text, so wheel rows such as "06月" don't count.
 */
const days = () => screen.getAllByText(/^\d{4}-\d\d-\d\d$/).map((day) => day.textContent);
const turnTo = (row: string) => fireEvent.click(screen.getByText(row));

/**
 * Month 5 is June. Only `Date` is faked, so timers keep running normally.
 */
function open(prodate1: string, prodate2: string) {
  vi.useFakeTimers({ now: new Date(2026, 5, 15, 9), toFake: ["Date"] });
  const value = { type: "custom", prodate1, prodate2 } as const;
  render(
    <>
      <PeriodPickerSheet visible value={value} onCancel={vi.fn()} onConfirm={vi.fn()} />
      <OverlayHost />
    </>,
  );
}

// June stops at today, the 15th, and takes the end along. In April the chosen 31 becomes 30 and
// the end is back at 06-01; in March the 31 itself returns.
it("a wheel that has turned too far comes back to the days that were chosen", () => {
  open("2026-05-31", "2026-06-01");
  turnTo("06月");
  expect(days()).toEqual(["2026-06-15", "2026-06-15"]);
  turnTo("04月");
  expect(days()).toEqual(["2026-04-30", "2026-06-01"]);
  turnTo("03月");
  expect(days()).toEqual(["2026-03-31", "2026-06-01"]);
});

// The start was chosen as a 31st, the end as a 30th: in May the end must show 30, not 31.
it("one end's day isn't remembered for the other", () => {
  open("2026-03-31", "2026-04-30");
  turnTo("04月");
  fireEvent.click(screen.getByText("结束时间"));
  turnTo("05月");
  expect(days()).toEqual(["2026-04-30", "2026-05-30"]);
});
