/*
 * Plays a series of timed presses on fake timers and compares those that `CardPresses` lets
 * through.
 */
import { afterEach, expect, it, vi } from "vitest";
import { movePause } from "@/component/list/movePause";
import { CardPresses } from "./cardPresses";

afterEach(() => void vi.useRealTimers());

it("takes a press on another card only when it can have been meant for that card", () => {
  vi.useFakeTimers({ now: 0 });
  vi.stubGlobal("requestAnimationFrame", (draw: () => void) => setTimeout(draw, 16));
  const presses = new CardPresses();
  const taken: [number, string][] = [];
  const press = (at: number, card: string) => {
    vi.advanceTimersByTime(at - Date.now());
    // The promise never settles, so later presses are taken while earlier actions are still
    // pending.
    presses.take(card, () => new Promise<void>(() => taken.push([at, card])));
  };

  // Card b is refused until 1000, which is 700 ms after the last press taken on a; the refused
  // presses don't prolong the wait.
  press(0, "a");
  press(250, "b");
  press(300, "a");
  press(999, "b");
  press(1000, "b");

  vi.advanceTimersByTime(2000);
  movePause.begin();
  press(3000, "c");
  press(3415, "c");
  expect(movePause.isOn).toBe(true);
  press(3420, "c");
  expect(movePause.isOn).toBe(false);

  // With the clock set back, the time since the last press is negative, yet the press is taken.
  vi.setSystemTime(-9000);
  press(-9000, "b");
  expect(taken).toEqual([
    [0, "a"],
    [300, "a"],
    [1000, "b"],
    [3420, "c"],
    [-9000, "b"],
  ]);
});
