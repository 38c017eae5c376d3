/*
 * Tests the pause formula and the polling loop on a fake clock that starts at 0. A chance of 0.5
 * makes the spread factor 1, so the expected times are exact.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AiTaskSnapshotPoller, aiTaskPollDelay } from "./AiTaskSnapshotPoller";

beforeEach(() => void vi.useFakeTimers({ now: 0 }));
afterEach(() => void vi.useRealTimers());

// The spread follows the cap, so the longest pause is 30,000 × 1.1 = 33,000 ms.
it.each([
  [0, 0, 2700],
  [-1, 1, 3300],
  [3, 0.5, 24_000],
  [20, 1, 33_000],
])("after %i failures and with chance %d the pause is %i ms", (errors, chance, delay) => {
  expect(aiTaskPollDelay(errors, () => chance)).toBe(delay);
});

it("backs off until a check succeeds, also across a stop", async () => {
  const checks: [at: number, first: boolean][] = [];
  const poller = new AiTaskSnapshotPoller(
    async (first) => {
      if (checks.push([Date.now(), first]) <= 3) throw new Error("网络异常");
    },
    () => 0.5,
  );
  poller.start();
  poller.start();
  await vi.advanceTimersByTimeAsync(7000);
  // Cancels the check due at 18,000 but keeps the failure count, so the third failure, at 7000,
  // leads to a pause of 24,000 ms.
  poller.stop();
  poller.start();
  await vi.advanceTimersByTimeAsync(27_000);
  expect(checks).toEqual([
    [0, true],
    [6000, false],
    [7000, true],
    [31_000, false],
    [34_000, false],
  ]);
});

it("a check that ends after a stop plans no further one", async () => {
  const check = vi.fn(() => new Promise((resolve) => setTimeout(resolve, 1000)));
  const poller = new AiTaskSnapshotPoller(check, () => 0.5);
  poller.start();
  poller.stop();
  poller.start();
  await vi.advanceTimersByTimeAsync(4000);
  // Both early checks end at 1000, but only the second is current and plans the one at 4000.
  expect(check).toHaveBeenCalledTimes(3);
  poller.stop();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(check).toHaveBeenCalledTimes(3);
});
