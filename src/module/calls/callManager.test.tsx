/*
 * Drives CallManager from the press to the phone's answer, with a simulated work phone and the
 * real overlays. The call limits and the lock on the current call live in modules and outlast a
 * test, so each test must let its calls finish and starts later on the clock than the one before.
 * What was dialled is read from the phone's record, and what the user sees from the open alert.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { overlays } from "@/component/overlay/overlays";
import { navigationRef } from "@/core/navigation/NavigationService";
import { workPhone } from "@/core/platform/workPhone.web";
import { logLines } from "@/testing/logLines";
import { CallManager } from "./callManager";

/**
 * Passes no time, but lets promises and timers that are already due run inside act, so React has
 * drawn the result.
 */
const settle = () => act(() => vi.advanceTimersByTimeAsync(0));
const press = async (name: string) => {
  fireEvent.click(screen.getByRole("button", { name }));
  await settle();
};
/**
 * The record also holds calls to other modules, such as the one that opens the settings.
 */
const dialled = () =>
  workPhone.calls.filter((call) => call.module === "PhoneCallModule").map(({ args }) => args[0]);
const question = () => screen.queryByRole("alertdialog")?.textContent;

/** Each test begins in a minute of its own. */
let now = new Date(2026, 4, 11, 9).getTime();
// Two minutes are more than the 5 seconds between attempts and end the minute window, so calls of
// the previous test raise no question here.
beforeEach(() => {
  now += 120_000;
  vi.useFakeTimers({ now });
  workPhone.calls.length = 0;
  workPhone.answer("Permissions", "request", "granted");
  workPhone.answer("PhoneCallModule", "makeDirectCall", succeed);
  render(<OverlayHost />);
});
// The layers are kept outside React, so unmounting the host doesn't remove them.
afterEach(() => {
  cleanup();
  for (const layer of overlays.layers) overlays.remove(layer);
  navigationRef.current = null;
  vi.useRealTimers();
});

type Answer = (placed: boolean, message?: string) => void;
const succeed = (_number: string, answer: Answer) => answer(true, "");

it("ten presses make one call; ten more, right after it, ask one question", async () => {
  const done = vi.fn();
  // The lock is set before the first await, so the nine other presses find it taken and return.
  for (let n = 0; n < 10; n += 1) CallManager.makeCall("138 1234 5678", done);
  await settle();
  expect(dialled()).toEqual(["138 1234 5678"]);
  expect(done.mock.calls).toEqual([[true]]);

  // No time has passed since the call, so the interval check asks; the nine other presses are
  // dropped while the question is open.
  for (let n = 0; n < 10; n += 1) CallManager.makeCall("13900000000", done);
  await settle();
  expect(overlays.layers).toHaveLength(1);
  expect(question()).toContain("拨号限制");
  await press("取消");
  // Cancelling leaves the count of calls and of callbacks at 1, and frees the lock for the next
  // press.
  expect([question(), dialled().length, done.mock.calls.length]).toEqual([undefined, 1, 1]);

  CallManager.makeCall("13900000000", done);
  await settle();
  await press("继续拨打");
  expect([dialled().length, done.mock.calls.length]).toEqual([2, 2]);
});

// The expected texts are title and message joined. Two spaces get past the check for a missing
// number, but nothing is left of them for the digit check.
it.each([
  ["", "提示请输入电话号码"],
  ["+8613812345678", "错误请输入有效的电话号码"],
  ["1*2#", "错误请输入有效的电话号码"],
  ["  ", "错误请输入有效的电话号码"],
])("refuses %j", async (number, message) => {
  CallManager.makeCall(number);
  await settle();
  expect(question()).toContain(message);
  await press("确定");
  expect(dialled()).toEqual([]);
});

it("says which permission is missing for calls", async () => {
  workPhone.answer("Permissions", "request", "denied");
  CallManager.makeCall("13812345678");
  await settle();
  // The permission is asked for before the number's digits and the limits are looked at.
  expect(question()).toContain("拨号权限未授予，可前往设置开启 权限 - 电话 - 允许");
  await press("前往开启");
  expect(workPhone.calls.at(-1)?.method).toBe("openSettings");
});

// Without a reason the message becomes an empty text, which still differs from the undefined that
// stands for a placed call.
it.each([["未插入SIM卡"], [undefined]])(
  "says that the phone didn't call (%s), counts nothing, and waits for no confirmation",
  async (reason) => {
    workPhone.answer("PhoneCallModule", "makeDirectCall", (_number: string, answer: Answer) =>
      answer(false, reason),
    );
    const done = vi.fn();
    // Four rounds, because 3 calls to one number are allowed: had the failures been counted, the
    // fourth would bring the limit's question instead.
    for (let n = 0; n < 4; n += 1) {
      CallManager.makeCall("13700000000", done);
      await settle();
      expect(question()).toContain(`拨号失败${reason ?? ""}`);
      // A failed call has still started the 5 second interval. The alert stays open, which must
      // not hold up the next attempt.
      vi.advanceTimersByTime(6000);
    }
    expect([dialled().length, done.mock.calls.length]).toEqual([4, 0]);
  },
);

it("can call again after the phone gave no answer, and after a question closed with its screen", async () => {
  const screens = [{ key: "calls", name: "calls" }];
  navigationRef.current = {
    getRootState: () => ({ routes: screens, index: 0 }),
    getCurrentRoute: () => screens[0],
  } as never;
  workPhone.answer("PhoneCallModule", "makeDirectCall", () => {});
  CallManager.makeCall("13600000000");
  await settle();
  // Dropped, as the first call still waits for its answer and holds the lock.
  CallManager.makeCall("13600000001");
  await act(() => vi.advanceTimersByTimeAsync(4000));
  expect(dialled()).toEqual(["13600000000"]);
  logLines();
  // 4 and 6 seconds make the 10 after which the lock is released, although the promise of the
  // first call never settles.
  await act(() => vi.advanceTimersByTimeAsync(6000));
  expect(logLines()).toEqual(["call: the phone hasn't reported what became of it"]);

  workPhone.answer("PhoneCallModule", "makeDirectCall", succeed);
  CallManager.makeCall("13600000002");
  await settle();
  CallManager.makeCall("13600000003");
  await settle();
  expect(question()).toContain("拨号限制");
  await act(async () => {
    // The navigation stub returns this same array, so emptying it takes away the screen on which
    // the question was opened. Its dismissal counts as a refusal and frees the lock.
    screens.length = 0;
    overlays.screensChanged();
  });
  vi.advanceTimersByTime(6000);
  CallManager.makeCall("13600000004");
  await settle();
  expect(dialled()).toEqual(["13600000002", "13600000004"]);
});
