import { afterEach, expect, it, vi } from "vitest";
import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { dayjs } from "@/core/date/dayjs";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import { createBackend } from "../../../../../server/backend";
import { LEVEL, staffOf } from "../../../../../server/world/people";
import { deviceOf, PHONES } from "../../../../../server/world/sessions";
import { PerformanceTabStore } from "./PerformanceTabStore";

const STAT = "tq-brivo-performance-stat-";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };
const answering = (data: unknown) => ({ envelope: { code: 0, msg: "", data } });

afterEach(() => void vi.useRealTimers());

async function openAs(level: number) {
  const server = createBackend();
  const { staffId } = deviceOf(server.world, PHONES.seller);
  staffOf(server.world, staffId).level = level;
  await startLocalApp(server, PHONES.seller);
  toast.show("");
  return { server, store: new PerformanceTabStore(staffId) };
}

it("writes the team's completion rates as percentages", async () => {
  const { server, store } = await openAs(LEVEL.operatorManager);
  const rows = [0.8567, "/", 0].map((monthCompleteRate) => ({ monthCompleteRate }));
  server.fault(`${STAT}depPerformanceSimpleStat`, answering({ rows }));
  await store.load();
  expect(store.depListData.map((row) => row.monthCompleteRate)).toEqual(["85.67%", "/", 0]);
  expect(store.staffListData).not.toEqual([]);
});

it.each([
  [LEVEL.operatorManager, `${STAT}staffPerformanceSimpleStat`],
  [LEVEL.staff, "tq-brivo-stat-sellerPotentialOverview"],
])(
  "level %i: one failed request shows no figures, and is reported only after a pull",
  async (level, call) => {
    const { server, store } = await openAs(level);
    server.fault(call, { ...BUSY, lasting: true });
    await store.load();
    expect(toast.current).toBeNull();
    await store.pull();
    expect([toast.current?.text, store.refreshing]).toEqual(["服务繁忙", false]);
    expect([store.depListData, store.own.records]).toEqual([[], []]);
  },
);

it.each([LEVEL.operatorManager, LEVEL.staff])(
  "level %i: of last month nothing stays when the new one doesn't load",
  async (level) => {
    const { server, store } = await openAs(level);
    const figures = () => [store.staffListData, store.own.records, store.own.beside ?? []];
    await store.own.loadComposition({ startDate: "2026-01-01", endDate: "2026-01-01" });
    await store.load();
    expect(figures().flat()).not.toEqual([]);
    vi.setSystemTime(dayjs().add(1, "month").toDate());
    for (const call of ["staffPerformanceSimpleStat", "staffPerformanceDetailStat"])
      server.fault(STAT + call, BUSY);
    await store.load();
    expect(figures().flat()).toEqual([]);
  },
);

it("a late full load fills all panels except the composition of a newer period", async () => {
  const { server, store } = await openAs(LEVEL.staff);
  const composition = `${STAT}staffPerformanceConsistStat`;
  const slow = server.fault(composition, { ...answering({ renew: 1 }), hold: true });
  const whole = store.load();
  await expect.poll(() => slow.hits).toBe(1);
  server.fault(composition, answering({ renew: 2 }));
  await store.own.loadComposition({ startDate: "2026-01-01", endDate: "2026-12-31" });
  slow.release();
  await whole;
  expect(store.own.composition.renew).toBe(2);
  expect(store.own.beside).toBeDefined();
});

it("a period chosen for the composition leaves the records of this month", async () => {
  const { server, store } = await openAs(LEVEL.staff);
  await store.own.loadComposition({ startDate: "2026-01-01", endDate: "2026-01-01" });
  await store.load();
  const { startDate, endDate } = periodAt(DateChooseMode.month, 0);
  for (const [call, receivePaymentTimeBegin, receivePaymentTimeEnd] of [
    ["staffPerformanceConsistStat", "2026-01-01", "2026-01-01"],
    ["staffPerformanceDetailStat", startDate, endDate],
  ]) {
    expect(server.requests.findLast(({ path }) => path === STAT + call)?.body).toMatchObject({
      jsonParam: { receivePaymentTimeBegin, receivePaymentTimeEnd },
    });
  }
});
