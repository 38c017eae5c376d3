/*
 * Tests the header against a simulated phone: `workPhone` supplies the device info and the
 * orientation events, and `draw` renders the header with a shared `goBack` mock. The mock is
 * cleared before each test, so call counts start at zero.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { NavigationHeader, type NavigationHeaderProps } from "./Header";
import { headerHeight } from "./phoneShape";

const goBack = vi.fn();
const draw = (props: Partial<NavigationHeaderProps>) =>
  render(<NavigationHeader navigation={{ goBack }} {...props} />);

beforeEach(() => goBack.mockClear());

// The height isn't simply the status bar plus a row of 44: that holds for 24 and 20, but 59 gives
// 100 and 0 gives 64.
it.each([
  ["android", 24, 68],
  ["android", 0, 64],
  ["ios", 59, 100],
  ["ios", 47, 88],
  ["ios", 20, 64],
])("on %s with a status bar of %i the header is %i high", (os, top, height) => {
  workPhone.answer("Device", "info", { os, apiLevel: 34 });
  expect(headerHeight(top, false)).toBe(height);
});

it("is lower in landscape, but only once the window is wide", async () => {
  workPhone.answer("Device", "info", { os: "ios", apiLevel: 0 });
  const { container } = draw({});
  const height = () => (container.firstElementChild as HTMLElement).style.height;
  // The size must change before the event, because the header reads it in a timer that the event
  // starts. The wait of 5 ms lets that timer run inside `act`.
  const turn = (width: number, tall: number) =>
    act(async () => {
      Object.defineProperty(document.documentElement, "clientWidth", {
        value: width,
        configurable: true,
      });
      Object.defineProperty(document.documentElement, "clientHeight", {
        value: tall,
        configurable: true,
      });
      window.dispatchEvent(new Event("resize"));
      workPhone.emit("namedOrientationDidChange", { isLandscape: true });
      await new Promise((resolve) => setTimeout(resolve, 5));
    });
  // Turned, but 390 isn't wider than 844 yet, so the height stays.
  await turn(390, 844);
  expect(height()).toBe("64px");
  await turn(844, 390);
  expect(height()).toBe("44px");
});

it("has a back button, which the screen can label, redirect or remove", () => {
  draw({ navigationLeftItem: "关闭" });
  fireEvent.click(screen.getByRole("button", { name: "返回 关闭" }));
  expect(goBack).toHaveBeenCalledTimes(1);
  cleanup();

  const onLeftClickHandler = vi.fn();
  draw({ onLeftClickHandler });
  fireEvent.click(screen.getByRole("button", { name: "返回" }));
  // `goBack` still has its one call from the first part: a handler replaces going back.
  expect([onLeftClickHandler, goBack].map((mock) => mock.mock.calls.length)).toEqual([1, 1]);
  cleanup();

  // Plain texts on the right aren't buttons either, so no button is left.
  draw({ navigationLeftItem: "", navigationRightItems: ["筛选", "排序"] });
  expect(screen.queryByRole("button")).toBeNull();
  expect(screen.getByText("排序")).toBeTruthy();
});
