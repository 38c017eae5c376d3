/*
 * Drives `useFocusWork` by hand: the mocked `useFocusEffect` only stores the effect, so the test
 * calls `screen.focus()` to focus and the returned function to leave.
 */
import { renderHook } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { useFocusWork } from "./useFocusWork";

/**
 * Hoisted because `vi.mock` moves above the imports, where an ordinary constant wouldn't exist
 * yet.
 */
const screen = vi.hoisted(() => ({ focus: (): (() => void) | undefined => undefined }));
vi.mock("@react-navigation/native", () => ({
  useFocusEffect(effect: typeof screen.focus) {
    screen.focus = effect;
  },
}));
afterEach(() => void vi.useRealTimers());

test("work begins at once on first focus, a frame later on a return, and never after leaving", () => {
  vi.useFakeTimers();
  const steps: string[] = [];
  const work = () => {
    steps.push("start");
    return () => void steps.push("stop");
  };
  renderHook(() => useFocusWork(work));
  screen.focus()?.();
  expect(steps.splice(0)).toEqual(["start", "stop"]);

  const leave = screen.focus();
  expect(steps).toEqual([]);
  vi.runAllTimers();
  leave?.();
  expect(steps.splice(0)).toEqual(["start", "stop"]);

  // Left before the timers run, so the pending start is cancelled.
  screen.focus()?.();
  vi.runAllTimers();
  expect(steps).toEqual([]);
});
