/*
 * Checks the loading rules that the statistics tables rely on: what shows before, during and after
 * a failed load, which of several overlapping loads counts, and how long sub-rows stay cached.
 * Time is faked, so the order in which answers arrive is set by the test. The toast is shared by
 * all tests, which is why its state is read right after the step that changes it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { LoadedValue } from "@/core/async/LoadedValue";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { dataOf } from "@/core/reading/success";
import { rowsOrState } from "./tableOfLoad";
import { UnfoldingRows } from "./UnfoldingRows";

/**
 * Settles only once a test moves the fake clock this far; an Error as the answer rejects.
 */
const after = <T>(milliseconds: number, answer: T | Error) =>
  new Promise<T>((resolve, reject) =>
    setTimeout(() => (answer instanceof Error ? reject(answer) : resolve(answer)), milliseconds),
  );
/**
 * Makes a new rejection on each call. One made up front would count as unhandled before a test got
 * to use it.
 */
const refused = () => Promise.reject(new Error("统计繁忙"));

beforeEach(() => void vi.useFakeTimers());
// Timers that are still pending must run before the real clock returns, or they would never fire.
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
});

test("a failure makes figures unknown, unless the earlier ones are for the same choice", async () => {
  const totals = new LoadedValue<{ deals?: number }>();
  const table = () => rowsOrState(totals, [], () => {}).refreshState;
  // Before the first load nothing has failed, so the figure is 0 and not the dash, while the table
  // waits.
  expect([totals.figure("deals"), table()]).toEqual([0, RefreshState.Waiting]);
  await totals.load(refused());
  expect([totals.figure("deals"), table()]).toEqual(["—", RefreshState.Failure]);
  await totals.load(Promise.resolve({ deals: 4 }));
  expect([totals.figure("deals"), table(), toast.current?.text]).toEqual([
    4,
    undefined,
    "统计繁忙",
  ]);
  // No choice is passed here or before, so it counts as the same one and the 4 stays.
  await totals.load(refused());
  expect(totals.figure("deals")).toBe(4);
  // This load is for another choice, so its failure mustn't leave the old 4 standing as if it
  // belonged there.
  await totals.load(refused(), { startDate: "2026-05-01" });
  expect([totals.figure("deals"), table()]).toEqual(["—", RefreshState.Failure]);
});

test("the last choice wins, and a disposed owner shows neither toast nor failure", async () => {
  const loaded = new LoadedValue<string>({ underToast: true });
  void loaded.load(after(200, "year"));
  // Asked for later but answered earlier: month arrives at 100 ms and year at 200 ms, and the late
  // year must be dropped.
  void loaded.load(after(100, "month"));
  await vi.advanceTimersByTimeAsync(200);
  expect([loaded.value, toast.current]).toEqual(["month", null]);

  void loaded.load(after<string>(100, new Error("太晚了")));
  expect(toast.current?.kind).toBe("loading");
  // Disposed while the request is still open, so its rejection arrives at 100 ms with nobody left
  // to tell.
  loaded.dispose();
  await vi.advanceTimersByTimeAsync(100);
  expect(toast.current).toBeNull();
});

test("a refusal with a positive code isn't an empty answer", () => {
  // The empty rows make this look like a valid page; only the code shows the refusal.
  const answer = { code: 7, msg: "无权限", data: { rows: [] } };
  expect(() => dataOf(answer)).toThrow("无权限");
});

test.each([
  ["afterToast", "loading"],
  ["atOnce", undefined],
] as const)("sub rows are asked for once for each load (%s)", async (cached, toastKind) => {
  const rows = new UnfoldingRows<string, string>(cached);
  const request = vi.fn(async () => ["一队"]);
  await rows.subRows(1, request);
  // Not awaited yet, because the toast has to be seen while the answer is pending. The cached rows
  // come after 300 ms or at once, depending on the mode.
  const again = rows.subRows(1, request);
  expect(toast.current?.kind).toBe(toastKind);
  await vi.advanceTimersByTimeAsync(300);
  expect([await again, request.mock.calls.length, toast.current]).toEqual([["一队"], 1, null]);

  // A new load empties the cache, so the same row must cause a second request.
  await rows.load(Promise.resolve("month"));
  await rows.subRows(1, request);
  expect(request).toHaveBeenCalledTimes(2);
});

test("sub-rows of an earlier load are neither returned nor kept; a failure isn't kept either", async () => {
  const rows = new UnfoldingRows<string, string>();
  // The expectation is attached before the new load starts, so the rejection already has a handler
  // when it comes.
  const late = expect(rows.subRows(1, () => after(100, ["昨天"]))).rejects.toThrow();
  await rows.load(Promise.resolve("today"));
  await vi.advanceTimersByTimeAsync(100);
  await late;
  expect([await rows.subRows(1, refused), toast.current?.text]).toEqual([[], "统计繁忙"]);
  // Gets its rows only if neither yesterday's late answer nor the failure just before was cached
  // for row 1.
  expect(await rows.subRows(1, async () => ["今天"])).toEqual(["今天"]);
});
