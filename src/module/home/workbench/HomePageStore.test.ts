/*
 * Runs the store against a local backend that is started afresh for each test, with a user already
 * logged in. The tests change the user's level or the server's world, or use `server.fault` to
 * refuse, alter or hold the answer of one call, and then look at the store's getters and the
 * toast. Requests are held and released to fix the order in which answers arrive, as most of the
 * rules here concern late, failed or repeated ones. The last tests press an entry through
 * QuickEntryOpener, which shares the store.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { endCheckCycle } from "../../../../server/world/assets/check";
import { barredFromMarkets } from "../../../../server/world/inspection";
import { HomePageStore } from "./HomePageStore";
import { QuickEntryOpener } from "./page/QuickEntryOpener";

/**
 * These names must match the calls that the store really sends, since `server.fault` picks the
 * request to tamper with by its name.
 */
const PERIOD = "tq-brivo-stat-staffPotentialSimpleChangeStat";
const FOLLOWS = "tq-brivo-potentialUser-stat";
const CYCLE = "tq-brivo-digitalAsset-check-currentCheck";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };
/**
 * Code 0 marks success; BUSY above has another code and so counts as a failure.
 */
const answering = (data: unknown) => ({ envelope: { code: 0, msg: "", data } });

let server: Backend;
let store: HomePageStore;
beforeEach(async () => {
  server = await startLocalApp();
  store = new HomePageStore();
  // The toast is shared by the whole file, so a message left by one test could pass for the next
  // one's.
  toast.show("");
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function takeLevel(level: number | undefined): void {
  // Replaces the user object instead of changing its level in place. An undefined level is allowed
  // and stands for a user without one.
  if (CommonStore.user) CommonStore.setUser({ ...CommonStore.user, level });
}
const labels = () => store.quickAccessList.map(({ label }) => label).join(" ");

// Each row lists levels that must all give the same result. The user has no market permission yet,
// as nothing has been loaded, but level 24 is offered 楼层平面图 all the same. The space before 管理
// belongs to the title.
it.each([
  [[20, 30], ["首页", " 管理", "日报"], "竞品替换 任务设置 资产管理"],
  [[undefined, 10, 11, 15, 16], ["首页", "个人", "日报"], "竞品替换 资产管理"],
  [[23, 25], ["首页"], "竞品替换 资产管理"],
  [[24], ["首页"], "楼层平面图 竞品替换 资产管理"],
])("levels %j have the tabs %j and, without market access, %s", (levels, tabs, entries) => {
  for (const level of levels) {
    takeLevel(level);
    expect(store.headerTabItems.map(({ item }) => item.title)).toEqual(tabs);
    expect(labels()).toBe(entries);
  }
});

it("entries come and go with the market permission and the check's cycle", async () => {
  // `refresh` returns before its answers arrive, hence the polling.
  store.refresh();
  await expect
    .poll(labels)
    .toBe("档口地图 楼层平面图 竞品替换 微信统计 任务设置 资产管理 资产盘点");
  // Seven entries shrink to three: 档口地图, 楼层平面图 and 微信统计 go with the permission, 资产盘点 with the
  // cycle.
  barredFromMarkets(server.world).add(Number(CommonStore.user?.staffId));
  endCheckCycle(server.world);
  store.refresh();
  await expect.poll(labels).toBe("竞品替换 任务设置 资产管理");
});

it("the applicant filter of 竞品替换 follows the present role", () => {
  const paramsAt = (level: number) => {
    takeLevel(level);
    return store.quickAccessList.find(({ label }) => label === "竞品替换")?.params;
  };
  // The 2 is a position: the applicant filter must stay third in the `filterItems` of
  // ClientCompetitionForm, after the two dates.
  const hidden = "formJson.listForm.filterItems.2.hidden";
  expect(paramsAt(11)).toHaveProperty(hidden, false);
  expect(paramsAt(15)).toHaveProperty(hidden, true);
});

it("asks for today's periods, even if the home page stayed open overnight", async () => {
  // Only Date is faked, so the timers that requests may rely on keep running. The month counts
  // from 0, so this is 1 March 2026, a Sunday; by the next morning both the day and the week have
  // changed, while the month and the year have not.
  vi.useFakeTimers({ toFake: ["Date"], now: new Date(2026, 2, 1, 23, 50) });
  store.setStatTabList();
  vi.setSystemTime(new Date(2026, 2, 2, 8, 0));
  for (const index of [0, 1, 2, 3]) await store.choosePeriod(index);
  // The whole list is compared, so setting the periods the evening before must not have sent a
  // request of its own.
  expect(server.requests.map(({ body }) => body)).toEqual(
    [
      ["2026-03-02", "2026-03-02"],
      ["2026-03-02", "2026-03-08"],
      ["2026-03-01", "2026-03-31"],
      ["2026-01-01", "2026-12-31"],
    ].map(([createdDateBegin, createdDateEnd]) =>
      expect.objectContaining({ jsonParam: { createdDateBegin, createdDateEnd } }),
    ),
  );
});

it("the counts of an earlier period don't replace the newer ones", async () => {
  const slow = server.fault(PERIOD, { ...answering({ allCount: 900 }), hold: true });
  const year = store.choosePeriod(3);
  // The first request must have reached the server before the next fault is set, or it could get
  // the answer meant for the second.
  await expect.poll(() => slow.hits).toBe(1);
  server.fault(PERIOD, answering({ allCount: 2 }));
  await store.choosePeriod(0);
  slow.release();
  await year;
  // The held answer of 900 arrived last and is dropped. The two counts that the newer answer lacks
  // read as 0.
  expect(store.staticData).toEqual({ allCount: 2, deepFollowCount: 0, newCustomerCount: 0 });
});

it("a failed or partial answer leaves the counts that are known, and the other cards load", async () => {
  server.fault(FOLLOWS, BUSY);
  await store.loadCounts();
  expect([toast.current?.text, store.follows.isUnknown]).toEqual(["服务繁忙", true]);
  expect(store.formalPanelData.formalUserNum).toBeGreaterThan(0);

  await store.choosePeriod(3);
  await store.getFollowStat();
  const { panelData, staticData } = store;
  // The text "77" is read as a number, and the null leaves the earlier `potentialCount` in place.
  // The period call answers with no data at all, which keeps all of its counts.
  server.fault(FOLLOWS, answering({ followCount: "77", potentialCount: null }));
  server.fault(PERIOD, answering(null));
  await store.loadCounts();
  expect([store.panelData, store.staticData]).toEqual([
    { ...panelData, followCount: 77 },
    staticData,
  ]);
});

it("a refusal with a positive code neither reads as 0 nor ends the check", async () => {
  await store.checkDigitalAssetCurrent();
  // Success is code 0 alone, so a positive code must fail like a negative one. The entry stays
  // because a failed load keeps the last cycle that is known.
  for (const call of [FOLLOWS, CYCLE]) server.fault(call, { envelope: { code: 7, msg: "无权限" } });
  await Promise.all([store.getFollowStat(), store.checkDigitalAssetCurrent()]);
  expect([toast.current?.text, store.follows.isUnknown]).toEqual(["无权限", true]);
  expect(labels()).toContain("资产盘点");
});

/** Presses 资产盘点 twice and lets the answer wait until `meanwhile` is done. */
async function pressCheck(meanwhile: () => unknown = () => {}) {
  const navigate = vi.spyOn(NavigationService, "navigate");
  const slow = server.fault(CYCLE, { hold: true });
  const opener = new QuickEntryOpener(store);
  const entry = {
    label: "资产盘点",
    icon: "digitalAssets",
    screen: "DigitalAssetsScreen",
  } as const;
  // The second press comes while the first still waits for its answer, and must not lead to a
  // second navigation.
  opener.onPressQuickEntry(entry);
  opener.onPressQuickEntry(entry);
  await expect.poll(() => slow.hits).toBe(1);
  await meanwhile();
  slow.release();
  // The loading toast goes away when the press has been dealt with; only then is the list of
  // navigations complete.
  await expect.poll(() => toast.current?.kind).not.toBe("loading");
  return navigate.mock.calls;
}

it("资产盘点 opens its form once, even if a pull to refresh asks again meanwhile", async () => {
  const opened = await pressCheck(() => {
    // This second hold catches the request of the refresh. The press gets its answer while the
    // newer request is still waiting, so it must rely on its own request and not on what the store
    // holds.
    server.fault(CYCLE, { hold: true });
    store.refresh();
  });
  const rowData = expect.objectContaining({ id: expect.anything() });
  expect(opened).toEqual([
    ["DigitalAssetsScreen", { rowData, submitCallback: expect.any(Function) }],
  ]);
});

it("资产盘点 opens nothing on top of another screen", async () => {
  // A changed route key stands for a screen that was opened while the answer was on its way.
  const leave = () => vi.spyOn(NavigationService, "getCurrentRouteKey").mockReturnValue("search");
  expect(await pressCheck(leave)).toEqual([]);
});

it("资产盘点 says so if the check has ended, and disappears", async () => {
  await store.checkDigitalAssetCurrent();
  // The store still holds the open cycle at this point, so the entry is on offer although the
  // server has closed the check.
  endCheckCycle(server.world);
  expect(await pressCheck()).toEqual([]);
  expect(toast.current?.text).toBe("当前盘点已结束");
  expect(labels()).not.toContain("资产盘点");
});
