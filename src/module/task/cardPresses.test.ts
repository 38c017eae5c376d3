import { observable } from "mobx";
import { afterEach, expect, it, vi } from "vitest";
import { CardPresses } from "./cardPresses";

afterEach(() => void vi.useRealTimers());

it("takes a press on another card only when it can have been meant for that card", () => {
  vi.useFakeTimers({ now: 0 });
  vi.stubGlobal("requestAnimationFrame", (draw: () => void) => setTimeout(draw, 16));
  const listed = observable.set(["a", "b", "c"]);
  const presses = new CardPresses();
  const taken: [number, string][] = [];
  const press = (at: number, card: string) => {
    vi.advanceTimersByTime(at - Date.now());
    const run = () => new Promise<void>(() => taken.push([at, card]));
    presses.take({ card, isListed: () => listed.has(card), run });
  };

  press(0, "a");
  press(250, "b");
  press(300, "a");
  press(999, "b");
  press(1000, "b");

  vi.advanceTimersByTime(1000);
  listed.delete("a");
  // A slow phone takes this long to draw the others.
  vi.setSystemTime(3000);
  presses.haveBeenDrawn();
  press(3000, "c");
  press(3415, "c");
  expect(presses.pointerEvents).toBe("none");
  press(3420, "c");
  expect(presses.pointerEvents).toBe("auto");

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
