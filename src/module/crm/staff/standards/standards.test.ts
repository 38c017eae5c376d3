/*
 * Checks the row and column builders with small literal records, and the stores against a local
 * server whose answers can be replaced, held back or made to fail. The store tests look at what a
 * user would see after a late or failed answer, and at the request fields that a filter produces.
 */
import { afterEach, expect, test, vi } from "vitest";
import { sortAfterPress, sorted, UNSORTED } from "@/component/table/sort";
import { RefreshState } from "@/core/list/refreshState";
import { EDayType, EStandardType } from "@/session/enums/staffReview";
import { startLocalApp } from "@/testing/localApp";
import { LEVEL, staffOf } from "../../../../../server/world/people";
import { deviceOf, PHONES } from "../../../../../server/world/sessions";
import { completionColumns, completionRow } from "./completion";
import { StandardStatListStore } from "./StandardStatListStore";
import { ProblemTableStore } from "./UnreachedStore";
import { fullColumns, unreachedRow } from "./unreached";

// Restores the clock even when an assertion has thrown, so a fake date can't leak into the next
// test.
afterEach(() => vi.useRealTimers());

const missed = {
  staffName: "陈志强",
  lastFinishNum: 1,
  monthCreateNum: 12,
  monthNeedCreateNum: 0,
  sevenDayFollowUserNum: 3,
  sevenDayNeedFollowUserNum: 7,
};

// The status 5 is neither of the known ones and has to read as not reviewed. An empty name and a
// potentialNum of 0 or none leave their cells unpressable.
test.each([
  [{ reviewStatus: 1, potentialNum: 4 }, "已复盘", ["staffName", "potentialNum", "edit"]],
  [{ reviewStatus: 0, potentialNum: 0 }, "未复盘", ["staffName"]],
  [{ reviewStatus: 5, staffName: "" }, "未复盘", []],
])("a row with %j", (fields, editText, enablePressKeys) => {
  const texts = { editText, monthCreateStr: "12/0", sevenDaysStr: "3/7" };
  expect(unreachedRow({ ...missed, ...fields })).toMatchObject({ ...texts, enablePressKeys });
});

test.each([
  [1, "人员 未开单天数 30天商机 本月发生 复盘"],
  [2, "人员 昨日自建2 本月自建24 本月日均 复盘"],
  [3, "人员 昨日2 七天内6 复盘"],
])("the columns and totals of standard %i", (standard, headers) => {
  // Two equal rows double each summed figure: 1 + 1 gives 昨日自建2, 12 + 12 gives 本月自建24 and 3 + 3
  // gives 七天内6. Standard 1 has no summed column, so its headers stay bare.
  const columns = fullColumns(standard, [missed, missed].map(unreachedRow));
  expect(columns.map(({ label, value }) => `${label}${value ?? ""}`).join(" ")).toBe(headers);
});

test("the daily averages, mostly below 3, are sorted by their fractions too", () => {
  const column = fullColumns(EStandardType.BUSINESS, []).find(({ key }) => key === "monthAvg");
  if (!column) return expect.fail();
  // Cut to whole numbers these would be 1, 0, 1, 0, and 1.2 would stay ahead of 1.9. The first
  // press on the column sorts downwards.
  const rows = ["1.2", "0.4", "1.9", "0.7"].map((monthAvg) => ({ monthAvg }));
  const order = sorted(rows, sortAfterPress(column, UNSORTED)).map(({ monthAvg }) => monthAvg);
  expect(order).toEqual(["1.9", "1.2", "0.7", "0.4"]);
});

test("a bucket shows neither the previous bucket's rows nor its late answer", async () => {
  const server = await startLocalApp();
  const ROWS = "tq-brivo-staffStandard-unReachStaffList";
  const found = { envelope: { code: 0, data: { rows: [missed] } } };
  const store = new ProblemTableStore(EStandardType.BUSINESS, undefined, {});
  server.fault(ROWS, found);
  await store.load();
  expect(store.rows).toHaveLength(1);

  // The answer is held until release(). Waiting for the hit makes sure that the request is under
  // way before the next bucket is chosen, so it really is the late one.
  const slow = server.fault(ROWS, { ...found, hold: true });
  const late = store.chooseBucket(EDayType.twoDayNum);
  await vi.waitFor(() => expect(slow.hits).toBe(1));
  server.fault(ROWS, { envelope: { code: -5, msg: "服务繁忙" } });
  await store.chooseBucket(EDayType.manyDayNum);
  slow.release();
  await late;
  // The released answer holds a row and comes after the failure, yet it may change neither the
  // rows nor the state.
  expect([store.rows, store.tableState]).toEqual([[], RefreshState.Failure]);
});

test("completion is shown as done/target, with totals", () => {
  const rows = [
    { staffName: "甲", potentialFinishNum: 0, potentialTargetNum: 2 },
    { staffName: "乙", potentialFinishNum: 3, potentialTargetNum: 5, deepFollowFinishNum: 1 },
  ];
  const cells = rows
    .map(completionRow)
    .map((row) => [row.selfPotentialNumStr, row.deepFollowNumStr]);
  expect(cells.flat()).toEqual(["0/2", "/", "3/5", "/"]);
  // The deep follow column has one done number, 1, and no target at all: both cells read "/",
  // while the total counts what is missing as 0.
  expect(completionColumns(rows).map(({ value }) => value)).toEqual([
    undefined,
    undefined,
    "3/7",
    "1/0",
  ]);
});

test("the creation days that the completion table is opened with go with their period", () => {
  const created = { createdDateBegin: "2026-01-01", createdDateEnd: "2026-01-31" };
  const store = new StandardStatListStore({ filterData: { unReachType: 2, ...created } });
  expect(store.formData()).toMatchObject(created);
  store.setDateTabItem({ startDate: "2026-02-01", endDate: "2026-02-28" });
  const dates = { dateBegin: "2026-02-01", dateEnd: "2026-02-28" };
  // toEqual, unlike toMatchObject, would fail if the creation days were still sent beside the new
  // period.
  expect(store.formData()).toEqual({ unReachType: 2, ...dates });
});

test("the completion table holds every member, beyond the first page", async () => {
  const { world, requests } = await startLocalApp();
  const manager = staffOf(world, deviceOf(world, PHONES.first).staffId);
  const store = new StandardStatListStore({ filterData: { depId: manager.depId } });
  await store.reload();
  const before = store.rows.length;
  // With 40 more members one page isn't enough: reload has to go on to page 3, as the last request
  // shows.
  for (let n = 1; n <= 40; n += 1) world.staff.push({ ...manager, staffId: n, level: LEVEL.staff });
  await store.reload();
  expect(store.rows).toHaveLength(before + 40);
  expect(requests.at(-1)?.body).toMatchObject({ jsonParam: { pageNo: 3, unReachType: 0 } });
});

test.each([
  [3, "跟进未达标"],
  [1, "全部"],
])("opened with the type %i, the panel shows %s, and the day is today", (type, shown) => {
  // Date counts months from 0, so this is 10 February, the day expected at both ends of the
  // period.
  vi.useFakeTimers({ now: new Date(2031, 1, 10) });
  const filterData = { unReachType: type, staffId: 5, staffName: "周丽华" };
  const store = new StandardStatListStore({ filterData });
  expect(store.formData()).toEqual({
    ...filterData,
    dateBegin: "2031-02-10",
    dateEnd: "2031-02-10",
  });
  // For the type 1 the panel shows 全部, although formData still holds the 1 it was opened with.
  expect(store.filterItems.map(({ cacheResult }) => cacheResult)).toMatchObject([
    [{ codeName: shown }],
    undefined,
    { key: 5, name: "周丽华" },
  ]);
});
