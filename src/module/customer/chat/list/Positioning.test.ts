/*
 * Checks when `Positioning` scrolls, reports the anchor and settles, and where `isInView` draws
 * its limits. A fake list takes the place of the real one, and fake timers drive both the
 * animation frames and the scroll's duration. Most expectations are a triple of call counts:
 * scrolls, located, settled.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { Positioning } from "./Positioning";
import { isInView } from "./viewport";

beforeEach(() => {
  vi.useFakeTimers();
  // A frame becomes a 16 ms timer, so `advanceTimersByTimeAsync` controls it too. A scroll booked
  // at 0 starts at 16 and ends at 216.
  vi.stubGlobal("requestAnimationFrame", (run: () => void) => setTimeout(run, 16));
  vi.stubGlobal("cancelAnimationFrame", clearTimeout);
});

const SCROLL_MS = 200;
const pass = (time = 1000) => vi.advanceTimersByTimeAsync(time);

/**
 * Without an anchor the `isAnchorInView` method is left out altogether, since `Positioning` goes
 * by its presence. `anchor` is read at each call, so a test can change `inView` midway.
 */
function listWith(anchor: { inView: boolean } | undefined) {
  const list = {
    scroll: vi.fn(() => new Promise<void>((done) => setTimeout(done, SCROLL_MS))),
    ...(anchor && { isAnchorInView: () => anchor.inView }),
    onLocated: vi.fn(),
    onSettled: vi.fn(),
  };
  const calls = () => [list.scroll, list.onLocated, list.onSettled].map((f) => f.mock.calls.length);
  return { list, positioning: new Positioning(list), calls };
}

it("scrolls after each layout until the anchor is seen, and then never again", async () => {
  const anchor = { inView: false };
  const { positioning, calls } = listWith(anchor);
  positioning.attempt();
  await pass();
  // Before `loaded` the phase is still "drawing", and an attempt does nothing.
  expect(calls()).toEqual([0, 0, 0]);
  positioning.loaded();
  positioning.attempt();
  await pass();
  // The `attempt` right after `loaded` adds no scroll, because a frame is already booked. Missing
  // the anchor still settles the list.
  expect(calls()).toEqual([1, 0, 1]);
  anchor.inView = true;
  for (const _ of [1, 2]) {
    positioning.attempt();
    await pass();
  }
  expect(calls()).toEqual([2, 1, 1]);
});

it("a layout during a scroll that misses the anchor leads to one more scroll", async () => {
  const { positioning, calls } = listWith({ inView: false });
  positioning.loaded();
  // At 100 ms the scroll is halfway, so the next attempt is only owed. It is made good once the
  // scroll ends at 216.
  await pass(SCROLL_MS / 2);
  positioning.attempt();
  await pass();
  expect(calls()).toEqual([2, 0, 1]);
});

it("centres an anchor that is in view already, and holds older pages back meanwhile", async () => {
  const { positioning, calls } = listWith({ inView: true });
  positioning.loaded();
  positioning.viewChanged();
  await pass(SCROLL_MS / 2);
  positioning.viewChanged();
  // The first `viewChanged` came before any scroll and was ignored; the second reports the anchor.
  // Settling waits for the scroll to finish.
  expect(calls()).toEqual([1, 1, 0]);
  await pass();
  expect(calls()).toEqual([1, 1, 1]);
});

it.each([
  ["interrupt", 0, [0, 0, 1]],
  ["interrupt", 50, [1, 0, 1]],
  ["dispose", 0, [0, 0, 0]],
  ["dispose", 50, [1, 0, 0]],
] as const)("ends with %s after %i ms", async (end, time, expected) => {
  const { positioning, calls } = listWith({ inView: true });
  positioning.loaded();
  await pass(time);
  // At 0 ms the frame is still pending and gets cancelled; at 50 ms the scroll is running and
  // counts. Only `interrupt` settles, as nothing may be reported after `dispose`.
  positioning[end]();
  positioning.attempt();
  await pass();
  expect(calls()).toEqual(expected);
});

it("tries again after a scroll that threw; without an anchor it scrolls once", async () => {
  for (const [anchor, expected] of [
    [{ inView: true }, [2, 1, 1]],
    [undefined, [1, 0, 1]],
  ] as const) {
    const { list, positioning, calls } = listWith(anchor);
    // The failed scroll neither locates nor settles, so both counts come from the second one.
    if (anchor) list.scroll.mockRejectedValueOnce(new Error("no layout"));
    positioning.loaded();
    await pass();
    positioning.attempt();
    await pass();
    expect(calls()).toEqual(expected);
  }
});

// The view spans 100 to 700. The row at 660 shows 40 of its 80; the tall rows show 300 and 299,
// either side of half the view.
it.each([
  [{ y: 1234.1 / 3, height: 217.3 / 3 }, true],
  [{ y: 660, height: 80 }, false],
  [{ y: 400, height: 900 }, true],
  [{ y: 401, height: 900 }, false],
])("%j is in view: %s", (row, expected) => {
  expect(isInView(row, { y: 100, height: 600 })).toBe(expected);
});
