/*
 * Drives a fresh Toast through overlapping texts and loads on fake timers, so that each test
 * decides when a text's time is up. The texts are short enough for the minimum of two seconds,
 * unless a test passes its own duration.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Toast } from "./toast";

let toast: Toast;
beforeEach(() => {
  vi.useFakeTimers();
  toast = new Toast();
});
afterEach(() => vi.useRealTimers());

test("a result text outlives the loads around it", () => {
  toast.loading();
  toast.show("保存失败");
  toast.dismiss();
  expect(toast.current).toEqual({ kind: "text", text: "保存失败" });

  // While the text is up, `loading` only notes the load as waiting; the text's timer brings it up
  // at 2000 ms.
  toast.loading("刷新中");
  expect(toast.current?.text).toBe("保存失败");
  vi.advanceTimersByTime(2000);
  expect(toast.current).toEqual({ kind: "loading", text: "刷新中" });
  toast.dismiss();
  expect(toast.current).toBeNull();
});

test("a text ends a loading state for good, and a load that ended meanwhile doesn't come back", () => {
  toast.loading();
  toast.success("已保存", 1);
  vi.advanceTimersByTime(1000);
  expect(toast.current).toBeNull();

  toast.show("第一条");
  toast.loading();
  toast.dismiss();
  vi.advanceTimersByTime(2000);
  expect(toast.current).toBeNull();
});

test("a newer text gets its full time", () => {
  toast.show("第一条");
  vi.advanceTimersByTime(1500);
  toast.show("第二条");
  // Now 3000 ms in: the first text's timer would have fired at 2000, but `present` cleared it, so
  // the second text lasts until 3500.
  vi.advanceTimersByTime(1500);
  expect(toast.current?.text).toBe("第二条");
  vi.advanceTimersByTime(500);
  expect(toast.current).toBeNull();
});
