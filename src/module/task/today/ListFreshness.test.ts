/*
 * Tests when a task list counts as outdated or stale, by feeding `ListFreshness` with pages and
 * reloads directly, without a store or a server.
 */
import { afterEach, expect, it, vi } from "vitest";
import { LatestLoads } from "@/core/async/latest";
import { ListFreshness } from "./ListFreshness";

const FIRST = { isFirst: true, isBroken: false, hasMoved: false };
const NEXT = { ...FIRST, isFirst: false };

afterEach(() => vi.useRealTimers());

it("a new filter needs a reload until a first page has come", () => {
  const freshness = new ListFreshness("UNIFIED_V1");
  // The next page clears the old-rows mark but not the need for a reload; only the valid first
  // page at the end does that.
  const steps = [
    () => freshness.pageTaken(FIRST),
    () => freshness.expireRows(),
    () => freshness.pageTaken(NEXT),
    () => freshness.pageTaken(FIRST),
  ];
  const due = steps.map((step) => {
    step();
    return freshness.isReloadDue;
  });
  expect(due).toEqual([false, true, true, false]);
});

it("leaves the rows of an old filter to the newest reload", () => {
  const freshness = new ListFreshness("GOVERNED_MVR");
  const loads = new LatestLoads();
  const [dropped, newest] = [Promise.resolve(), Promise.resolve()];
  freshness.expireRows();
  // The second call replaces the reload on record, and ends are matched by promise identity. The
  // end of the dropped one therefore changes nothing, and the old rows wait for the newest.
  for (const end of [dropped, newest]) freshness.reloadBegan(end, loads.begin());
  expect(freshness.reloadEnded(dropped)).toBe(false);
  expect(freshness.runningReload).toBe(newest);
  expect(freshness.reloadEnded(newest)).toBe(true);
});

it("is stale before the first page, and after a quiet reload has failed", () => {
  const freshness = new ListFreshness("LEGACY_QNDA");
  const isStale = () => freshness.isStale(30_000);
  expect(isStale()).toBe(true);
  freshness.pageTaken(FIRST);
  expect(isStale()).toBe(false);
  // Sets the last fetch time back to 0, as before the first page.
  freshness.quietReloadFailed();
  expect(isStale()).toBe(true);
});

it("is old once the phone's clock has been set back by hours", () => {
  vi.useFakeTimers({ now: 10 * 3_600_000, toFake: ["Date"] });
  const freshness = new ListFreshness("GOVERNED_MVR");
  freshness.pageTaken(FIRST);
  // The age is the absolute difference, 3 hours here; a plain subtraction would give minus 3 hours
  // and pass for fresh.
  vi.setSystemTime(7 * 3_600_000);
  expect([freshness.isStale(30_000), freshness.isReloadDue]).toEqual([true, true]);
});
