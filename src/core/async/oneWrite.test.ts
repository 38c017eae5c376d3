/*
 * Runs OneWrite through a small form on fake timers. A press starts a write or is ignored; the
 * callbacks append to `heard`, while `running`, the toast and the calls of pop show the state left
 * behind. Changing `onTop` after a press plays a user who moves to another screen.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { toast } from "../look/toast";
import { NavigationService } from "../navigation/NavigationService";
import { raiseLoginCount } from "../storage/login";
import { OneWrite } from "./oneWrite";

let onTop: string;
beforeEach(() => {
  vi.useFakeTimers();
  onTop = "form";
  // Read at each call, so a change of `onTop` after the press makes the key that the write
  // remembered differ.
  vi.spyOn(NavigationService, "getCurrentRouteKey").mockImplementation(() => onTop);
  vi.spyOn(NavigationService, "pop");
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** A form whose save takes a second, and that closes a second after its success. */
function form(outcome: () => void = () => {}) {
  const saving = new OneWrite();
  const heard: string[] = [];
  const press = () =>
    saving.run({
      async send() {
        heard.push("sent");
        await new Promise((resolve) => setTimeout(resolve, 1000));
        outcome();
      },
      loading: "提交中",
      done(_answer, screen) {
        heard.push("done");
        return screen.stepBack(1);
      },
      failed: () => heard.push("failed"),
    });
  return { saving, heard, press };
}

it("ignores further presses until the form has closed", async () => {
  const { heard, press } = form();
  // Presses fall at 0, 500, 1000, 1500, 2000 and 2500 ms. The answer comes at 1000 and the pop at
  // 2000; the last two are ignored because stepBack keeps the control disabled.
  for (let step = 0; step < 6; step += 1) {
    press();
    await vi.advanceTimersByTimeAsync(500);
  }
  expect(heard).toEqual(["sent", "done"]);
  expect(NavigationService.pop).toHaveBeenCalledTimes(1);
});

it("can be pressed again after a failure", async () => {
  const { saving, heard, press } = form(() => {
    throw new Error("拒绝");
  });
  press();
  expect([saving.running, toast.current?.text]).toEqual([true, "提交中"]);
  await vi.runAllTimersAsync();
  expect([saving.running, toast.current, heard]).toEqual([false, null, ["sent", "failed"]]);
});

it("a write whose screen was left loses its toast and is still reported, but closes no other screen", async () => {
  const { saving, heard, press } = form();
  press();
  onTop = "list";
  saving.dispose();
  expect(toast.current).toBeNull();
  await vi.runAllTimersAsync();
  expect(heard).toEqual(["sent", "done"]);
  expect(NavigationService.pop).not.toHaveBeenCalled();
});

it("stays disabled after a success that came while another screen covered the form", async () => {
  const { saving, heard, press } = form();
  press();
  onTop = "picker";
  await vi.runAllTimersAsync();
  // stepBack ran under the picker, so nothing was popped, yet it had already marked the write as
  // over.
  onTop = "form";
  press();
  await vi.runAllTimersAsync();
  expect([saving.running, heard]).toEqual([true, ["sent", "done"]]);
});

it("reports nothing to the next login", async () => {
  // The count rises inside send, after the write noted the old one, so the outcome is dropped; the
  // toast ends before that comparison.
  const { heard, press } = form(raiseLoginCount);
  press();
  await vi.runAllTimersAsync();
  expect([heard, toast.current]).toEqual([["sent"], null]);
});
