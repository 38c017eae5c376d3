/*
 * Runs the performance stores against a local backend and checks their state, the toast and the
 * requests that the backend recorded. `start` replaces the shared `server`, so it has to come
 * before a store loads and before the helpers look at requests. `hold` and `server.fault` delay or
 * fail a request by its method name, which is how the tests produce overlapping loads and partial
 * failures.
 */
import { autorun } from "mobx";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { anything, asRecord } from "@/core/reading/answer";
import { ownStaffId } from "@/session/ownStaffId";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { PHONES } from "../../../../server/world/sessions";
import { DateType, getDateRange } from "../statistics/period/dateRange";
import { DepPerformanceStore } from "./departments/DepPerformanceStore";
import { PerformanceDetailListStore } from "./records/PerformanceDetailListStore";
import { StaffRecordsStore } from "./StaffRecordsStore";
import { StaffPerformanceStore } from "./staff/StaffPerformanceStore";
import { DEFAULT_CHOICES } from "./staff/staffFilter";

const STAT = "tq-brivo-performance-stat-";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };
const LAST_MONTH = getDateRange(DateType.LastMonth);

let server: Backend;
const start = async (phone: string) => {
  server = await startLocalApp(undefined, phone);
  toast.show("");
};
/**
 * Reads the newest request of that method, so earlier loads in the same test don't disturb the
 * check.
 */
const lastSent = (method: string) =>
  asRecord({ jsonParam: anything })(
    server.requests.findLast(({ path }) => path === STAT + method)?.body,
  ).jsonParam;

/** Starts a load in which `method` isn't answered until `finish`. */
async function hold(method: string, load: () => Promise<unknown>) {
  // The fault must be in place before the load starts. Waiting for the hit makes sure that the
  // request is under way, so whatever the test does next really overlaps it.
  const held = server.fault(STAT + method, { hold: true });
  const loading = load();
  await vi.waitFor(() => expect(held.hits).toBe(1));
  return {
    async finish() {
      held.release();
      await loading;
    },
  };
}

describe("departments", () => {
  let store: DepPerformanceStore;
  const trail = () => store.trail.map(({ label }) => label).join("/");
  // A name that isn't among the shown rows fails the test here, instead of opening nothing and
  // failing later.
  const press = (name: string) =>
    store.openDepartment(store.rows.find(({ depName }) => depName === name) ?? expect.fail(name));
  beforeEach(async () => {
    await start(PHONES.boss);
    store = new DepPerformanceStore(getDateRange());
    await store.load();
  });

  test.each(["depPerfDetStat", "depPerfIncreaseStat"])(
    "a late %s replaces nothing",
    async (method) => {
      const earlier = await hold(method, () => store.choosePeriod(getDateRange(DateType.ThisYear)));
      await store.choosePeriod(LAST_MONTH);
      // `toBe` compares identity, so even an equal answer put in place by the late load would
      // fail.
      const newest = store.answer.value;
      await earlier.finish();
      expect(store.answer.value).toBe(newest);
    },
  );

  test("new amounts never stand beside the last period's changes", async () => {
    const { rows } = store;
    // Without a change to begin with, the undefined values expected below would prove nothing.
    expect(store.answer.value?.changes.of(rows[0]?.depId)).toBeDefined();
    server.fault(`${STAT}depPerfIncreaseStat`, BUSY);
    await store.choosePeriod(LAST_MONTH);
    expect(store.rows).not.toEqual(rows);
    expect([
      store.answer.value?.changes.of(rows[0]?.depId),
      store.answer.value?.changes.whole,
    ]).toEqual([undefined, undefined]);
    // When just the changes fail, the new amounts are shown and no message appears.
    expect(toast.current).toBeNull();
  });

  test("a press extends the trail of the rows that are shown", async () => {
    // Both presses start from the same rows, the first still waiting when the second fails. The
    // late answer must not fill the emptied table, and the trail must hold the department once,
    // not twice.
    const first = await hold("depPerfDetStat", () => press("东门档口"));
    server.fault(`${STAT}depPerfDetStat`, BUSY);
    await press("东门档口");
    await first.finish();
    expect([toast.current?.text, store.rows]).toEqual(["服务繁忙", []]);
    // The fault was used up by the failed press, so this load succeeds and brings the rows for the
    // next press.
    await store.load();
    await press("东门女装组");
    expect(trail()).toBe("全部部门/东门档口/东门女装组");

    // The trail has three entries, so index 2 is the current one and climbing there sends nothing.
    // Index 0 stands for all departments, whose request carries no `depId`.
    const asked = server.requests.length;
    await store.climbTo(2);
    expect(server.requests).toHaveLength(asked);
    await store.climbTo(0);
    expect(trail()).toBe("全部部门");
    expect(lastSent("depPerfDetStat")).not.toHaveProperty("depId");
  });
});

test("a chosen staff member isn't sent, and everybody of that name is shown", async () => {
  await start(PHONES.boss);
  const [one, other] = server.world.staff;
  if (!one || !other) return expect.fail();
  // Two people now share a name. The store filters by name, so choosing one must show both.
  other.name = one.name;
  const store = new StaffPerformanceStore(LAST_MONTH);
  const changeOfTotal = () =>
    store.columns.find(({ key }) => key === "performance")?.renderHeaderExtra?.();
  await store.load();
  expect(changeOfTotal()).toHaveProperty("props.text", expect.stringMatching(/./));
  await store.filter(
    { staffId: one.staffId, isOnlySeller: false, staffFlag: 1 },
    { ...DEFAULT_CHOICES, staffId: { key: one.staffId, name: one.name } },
  );
  // The period's label and type stay on the phone; the request holds its remaining fields and the
  // two flags. A `staffId` sent along would break the equality.
  const { label: _, type: __, ...days } = LAST_MONTH;
  expect(lastSent("staffPerfIncreaseStat")).toEqual({ ...days, isOnlySeller: false, staffFlag: 1 });
  expect(store.rows.map(({ staffId }) => staffId)).toEqual([one.staffId, other.staffId]);
  // The choices still come from the loaded rows, not from the two that the filter leaves.
  // Otherwise nobody else could be chosen next.
  expect(store.filterItems[0]?.popData?.length).toBeGreaterThan(2);
  // Two rows are fewer than everybody, so the total has lost its change text.
  expect(changeOfTotal()).not.toHaveProperty("props.text");
});

describe("one person", () => {
  const YEAR = periodAt(DateChooseMode.year, -1);
  const MONTH = periodAt(DateChooseMode.month, 0);
  beforeEach(() => start(PHONES.seller));

  test("a late first load fills everything except a composition whose period was chosen meanwhile", async () => {
    const store = new StaffRecordsStore(ownStaffId(), async () => "trend");
    // The opening load for the month hangs while the composition for the year is fetched. When it
    // ends, it may fill the rest but must leave that newer composition alone.
    const opening = await hold("staffPerformanceDetailStat", () => store.load(MONTH));
    await store.loadComposition(YEAR);
    const { composition } = store;
    await opening.finish();
    expect(store.composition).toBe(composition);
    expect([store.beside, store.refreshState]).toEqual(["trend", RefreshState.Idle]);
  });

  test("one failed request keeps data of the same period and clears another's; leaving ends the toast", async () => {
    const store = new StaffRecordsStore(ownStaffId());
    server.fault(`${STAT}staffPerformanceDetailStat`, BUSY);
    await store.load(YEAR);
    expect([store.composition.performanceClassList, store.refreshState]).toEqual([
      [],
      RefreshState.Failure,
    ]);
    expect(toast.current?.text).toBe("服务繁忙");

    await store.load(YEAR);
    const { composition, records } = store;
    // The year comes first because its data is loaded and has to survive the failure. The month
    // then fails with the year's data still there, which must be cleared, so the order can't be
    // swapped.
    for (const [days, kept] of [
      [YEAR, { composition, records }],
      [MONTH, { composition: { performanceClassList: [] }, records: [] }],
    ] as const) {
      server.fault(`${STAT}staffPerformanceDetailStat`, BUSY);
      await store.load(days);
      expect(store).toMatchObject(kept);
    }

    toast.show("");
    // This load is never finished, so its loading toast can't end by itself and its absence below
    // is the work of `dispose`.
    await hold("staffPerformanceDetailStat", () => store.load(YEAR));
    expect(toast.current?.kind).toBe("loading");
    store.dispose();
    expect(toast.current).toBeNull();
  });

  test("the records keep their columns when a next page loads, and stop sending a cleared filter", async () => {
    const store = new PerformanceDetailListStore();
    const seen: unknown[] = [];
    store.confirmFilter({ payDate: { start: YEAR.startDate, end: MONTH.endDate } }, {});
    await store.reload();
    // `autorun` runs once at the start, so a single entry means that the header didn't change
    // while page 2 came in. More than 20 rows show that the page was really added.
    const stop = autorun(() => seen.push(store.tableHeader));
    await store.loadMore();
    stop();
    expect([store.dataSource.length > 20, seen.length]).toEqual([true, 1]);
    expect(lastSent("staffPerformanceDetailStat")).toMatchObject({
      pageNo: 2,
      payDateBegin: YEAR.startDate,
    });

    // `toEqual` covers the whole request, so a leftover `payDateBegin` from the first filter would
    // fail it.
    store.confirmFilter({ payDate: undefined, performanceClassId: 2 }, {});
    await store.reload();
    expect(lastSent("staffPerformanceDetailStat")).toEqual({
      pageNo: 1,
      pageSize: 20,
      performanceClassId: 2,
      staffId: ownStaffId(),
    });
  });
});
