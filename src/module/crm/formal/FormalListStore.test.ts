/*
 * Runs FormalListStore against a local backend and checks two things: the query it builds and how
 * its loaded rows change. The query tests pass opening filters to the constructor, sometimes
 * confirm the panel or change the tab, and then compare `formData()` without loading a page. The
 * row tests call `reload()` first, because selection, stars and dropped customers work on loaded
 * rows and on `total`. Where timing or a refusal matters, a fault on the star request holds the
 * answer back or replaces it.
 */
import { beforeEach, expect, test } from "vitest";
import { toast } from "@/core/look/toast";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { FormalListStore } from "./FormalListStore";

const STAR = "tq-brivo-interaction-collect";

let server: Backend;
beforeEach(async () => {
  server = await startLocalApp();
});

/**
 * The JSON round trip drops keys that hold undefined, while null and "" stay, so the expected
 * objects list what would really be sent.
 */
const onTheWire = (store: FormalListStore) => JSON.parse(JSON.stringify(store.formData()));

/**
 * What the full list asks for when nothing is chosen. The nulls and empty strings are part of it,
 * so a field that stops being sent breaks nearly every query test here.
 */
const PLAIN = {
  ...{ scope: 1, orderBy: "formal_date", orderByDesc: true, includeNotServe: false },
  ...{ revenueLevels: null, receiptActiveLevels: null },
  ...{ sysTypeBit: "", excludeSysTypeBit: "", recommendSysTypeBit: "" },
};

// Each pair is an opening filter and what it adds to or changes in PLAIN. In the first,
// `includeNotServe: 0` goes out as false, an empty level list as null, and `operatorId` vanishes
// because only 交接获得 sends it. "all_2" stands for a whole line: it becomes an empty `devType` with
// `sysTypeBit` 2.
test.each([
  [{ formalDate: undefined, revenueLevels: [], includeNotServe: 0, operatorId: 7 }, {}],
  [{ devType: "all_2" }, { devType: "", sysTypeBit: 2 }],
  [{ excludeDevType: 401 }, { excludeDevType: 401, excludeSysTypeBit: 4 }],
  [{ deviceNumberRange: ["5", "20"] }, { deviceNumMin: "5", deviceNumMax: "20" }],
  [
    { revenueLevels: [1, 3], isActive: 0 },
    { revenueLevels: [1, 3], isActive: 0 },
  ],
  [
    { recommendDate: { start: "", end: "2026-03-01" } },
    { recommendDateBegin: "", recommendDateEnd: "2026-03-01" },
  ],
  [
    { scope: 5, recommendSysTypeBit: "4", recommendDevType: 101, recommendFormalFlag: null },
    { scope: 5, recommendSysTypeBit: "4", recommendDevType: 101, recommendFormalFlag: null },
  ],
])("the filter %o asks for %o", async (filterData, fields) => {
  await CommonStore.fetchProductTypeList();
  expect(onTheWire(new FormalListStore({ filterData }))).toEqual({ ...PLAIN, ...fields });
});

test("交接获得 has its own filter and sends nothing else", () => {
  const filterData = { cityId: 4401, joinDate: { start: "2026-03-01", end: "" } };
  const store = new FormalListStore({ pageFrom: "client", tabState: 1, filterData });
  // `cityId` isn't among the three fields this tab sends, and the empty end date is filtered out
  // as falsy, so only the scope and the start date remain.
  expect(onTheWire(store)).toEqual({ scope: 4, joinDateStart: "2026-03-01" });
  expect(store.filterItems.map(({ title }) => title)).toEqual(["交接时间", "操作人"]);
  expect(store.handoverOwner).toEqual({
    fromUser: { staffId: 880201, name: "林晓雯" },
    belongStaffId: 880201,
  });
  store.showTab("");
  expect(store.filterItems).toHaveLength(21);
  expect(store.handoverOwner).toBeUndefined();
});

test("the filter panel keeps the owner that the list was opened for", () => {
  const filterData = { belongStaffId: 880221, name: "钟伟民", scope: 5 };
  const store = new FormalListStore({ pageFrom: "ResignationListScreen", filterData });
  // One filter fewer than the 21 of the full list, because a resignation list is built without the
  // owner filter.
  expect(store.filterItems).toHaveLength(20);
  // The panel names no owner here. The owner and scope 5 must come back from the opening filter,
  // and the owner's name with them, or `handoverOwner` would be undefined.
  store.confirmFilter({ sn: "KH" }, { sn: "KH" });
  expect(onTheWire(store)).toEqual({ ...PLAIN, sn: "KH", belongStaffId: 880221, scope: 5 });
  expect(store.handoverOwner).toEqual({ fromUser: { staffId: 880221, name: "钟伟民" } });
});

test("an owner or a product replaces the department or line that the list was opened for, until it is cleared", async () => {
  await CommonStore.fetchProductTypeList();
  const given = { belongDepId: 110, recommendSysTypeBit: "2", recommendDevType: "" };
  const store = new FormalListStore({ filterData: { ...given, formalDateStart: "2026-03-01" } });
  const chosen = { belongStaffId: 880202, recommendDevType: 401 };
  store.confirmFilter(chosen, {});
  // The chosen owner pushes out department 110, and product 401 turns the opening line "2" into 4.
  // The opening `formalDateStart` is in neither expected query: unlike the department and the
  // line, it doesn't outlast a confirmed panel.
  expect(onTheWire(store)).toEqual({ ...PLAIN, ...chosen, recommendSysTypeBit: 4 });
  store.confirmFilter({ belongStaffId: undefined, recommendDevType: undefined }, {});
  expect(onTheWire(store)).toEqual({ ...PLAIN, ...given });
});

test("全选 selects everything, again after an exclusion, and stays on when the tab changes", async () => {
  const store = new FormalListStore({ pageFrom: "client" });
  await store.reload();
  const id = store.dataSource[0]?.id ?? 0;
  store.toggleBatch();
  store.toggleSelectAll();
  store.toggleTick(id);
  expect(store.batchParams).toMatchObject({
    ...{ checkAll: 1, checkedRecordIds: [], uncheckedRecordIds: [id] },
    ...{ selectedCount: store.total - 1, scope: 1 },
  });
  // One row is unticked, so `selectedCount` is below `total` and this press selects everything
  // again instead of clearing.
  store.toggleSelectAll();
  store.showTab("2");
  await store.reload();
  expect(store.isEverythingSelected).toBe(true);
  store.toggleSelectAll();
  expect(store.selectedCount).toBe(0);
});

test("a star is sent once, and only removing a star takes the customer off the starred tab", async () => {
  const store = new FormalListStore({ pageFrom: "client" });
  await store.reload();
  const id = store.dataSource.find((row) => !row.isCollected)?.id ?? 0;
  const held = server.fault(STAR, { hold: true });
  // Both presses happen before the first one is answered, so the second must be swallowed by the
  // row's running write.
  const starring = [store.toggleCollect(id, false), store.toggleCollect(id, false)];
  await expect.poll(() => held.hits).toBe(1);
  // The tab changes while the answer is held. `showStar` then runs on the starred tab with true,
  // which must update the row and not remove it.
  store.showTab("2");
  await store.reload();
  held.release();
  await Promise.all(starring);
  expect(server.requests.filter(({ path }) => path === STAR)).toHaveLength(1);
  expect(store.datas.get(String(id))?.isCollected).toBe(true);

  // Read before the star is removed, since deleting the row also lowers `total`.
  const { total } = store;
  await store.toggleCollect(id, true);
  expect([store.datas.has(String(id)), store.total]).toEqual([false, total - 1]);
});

test("a failed change leaves the star as it was, without a message", async () => {
  const store = new FormalListStore();
  await store.reload();
  const [row] = store.dataSource;
  server.fault(STAR, { envelope: { code: -1, msg: "系统繁忙" } });
  await store.toggleCollect(row?.id ?? 0, false);
  // `toBe` compares identity: the row object was not even replaced by an equal copy.
  expect(store.dataSource[0]).toBe(row);
  expect(toast.current).toBeNull();
});

test("a list opened for given customers drops those who were followed up", async () => {
  const store = new FormalListStore({ filterData: { formalUserIds: [40001, 40002] } });
  await store.reload();
  // 40003 isn't in the list, so nothing changes. "40001" matches the number 40001 because ids are
  // compared as text; it is removed, and false means that customers remain.
  expect([store.dropFollowed(40003), store.dropFollowed("40001")]).toEqual([false, false]);
  // Confirming an empty panel brings the opening filter back, which would return 40001 if it had
  // been removed from `filterData` alone.
  store.confirmFilter({}, {});
  expect([store.total, onTheWire(store).formalUserIds]).toEqual([1, [40002]]);
  expect(store.dropFollowed(40002)).toBe(true);
});
