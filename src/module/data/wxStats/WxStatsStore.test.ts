/*
 * Runs the page and statistics stores against a local backend that records requests and can be
 * told to fail or to hold an answer back. The tests cover date ranges, the requests that each
 * choice causes, late answers, failed loads, paging, closing and rights. Requests are counted by
 * emptying the backend's log through `takeRequests`, so what came before a step has to be taken
 * out first.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import type { Fields } from "../../../../server/call";
import { PHONES } from "../../../../server/world/sessions";
import { fetchStatsOverview } from "./api";
import { formatResponseTime } from "./cells";
import { DateType } from "./periods";
import { WxStatsPageStore } from "./WxStatsPageStore";
import { WxStatsStore } from "./WxStatsStore";

const STATS = "/api/workphone/stats/";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };

let server: Backend;
beforeEach(async () => {
  server = await startLocalApp();
  toast.show("");
});

/** Lets every answer that isn't held arrive. */
const settled = () => new Promise((done) => setTimeout(done, 50));

/** The requests since the last look. */
function takeRequests() {
  // `splice(0)` empties the whole log, so requests outside the statistics path are dropped too and
  // the next call sees just what came after this one.
  const taken = server.requests.splice(0).filter(({ path }) => path.startsWith(STATS));
  return taken.map(({ path, body }) => ({ name: path.slice(STATS.length), body: body as Fields }));
}
const takeNames = () => takeRequests().map(({ name }) => name);

async function openPage() {
  const page = new WxStatsPageStore();
  await page.open();
  return page;
}

it.each([
  [DateType.Today, "2024-03-01"],
  [DateType.Yesterday, "2024-02-29"],
  [DateType.Last7Days, "2024-02-24 ~ 2024-03-01"],
  [DateType.Last30Days, "2024-02-01 ~ 2024-03-01"],
  [DateType.Custom, "2024-02-24 ~ 2024-03-01"],
])("counts %s in the phone's own days", (dateType, text) => {
  // Half past midnight and half past eleven at night are hours at which counting in UTC would land
  // on a neighbouring day in many time zones. The leap year adds 29 February: from 1 March, 6 days
  // back is 24 February and 29 days back is 1 February.
  for (const hour of [0, 23]) {
    const store = new WxStatsStore(() => new Date(2024, 2, 1, hour, 30).getTime());
    // A custom period with just a start isn't taken: the store keeps the seven days it began with,
    // which is why that row expects 2024-02-24. The other types ignore the date given.
    store.setDateRange(dateType, "2020-01-01");
    expect(store.dateRangeText).toBe(text);
    store.dispose();
  }
});

it("writes a response time in its largest whole unit", () => {
  const times = [undefined, 0, -3, 12.5, 60, 3599, 3600, 86400];
  expect(times.map(formatResponseTime).join(" ")).toBe("0s 0s 0s 12.5s 1m 59m 1h 24h");
});

it("asks for what each choice needs, and names a staff member only while one is chosen", async () => {
  await settled();
  takeRequests();
  const { stats } = await openPage();
  const all = ["customerList", "dimension", "overview"];
  const opening = takeNames();
  expect(opening.slice(0, 2).sort()).toEqual(["customerList", "staffList"]);
  expect(opening.slice(2)).toEqual(["overview", "dimension", "customerList"]);

  const staffId = stats.staffList[0]?.staffId;
  // `customerList` is asked only when the scope really changes: choosing the seven days already in
  // force, or the same staff member twice, repeats the two figures alone. The names stand in
  // alphabetical order to match the sorted requests.
  const steps: [choose: () => void, names: string[], staffId?: unknown][] = [
    [() => stats.setDateRange(DateType.Last7Days), ["dimension", "overview"]],
    [() => stats.setDateRange(DateType.Today), all],
    [() => stats.setActiveTab("customer"), ["dimension"]],
    [() => stats.setStaffId(staffId), all, staffId],
    [() => stats.setStaffId(staffId), ["dimension", "overview"], staffId],
    [() => stats.setStaffId(undefined), all],
  ];
  for (const [choose, names, named] of steps) {
    choose();
    // `loading` follows the overview alone, so the pause after it lets the other answers arrive.
    await vi.waitFor(() => expect(stats.loading).toBe(false));
    await settled();
    const requests = takeRequests();
    expect(requests.map(({ name }) => name).sort()).toEqual(names);
    for (const { body } of requests) expect(body.staffId).toBe(named);
  }
});

it.each([
  ["answers", {}],
  ["failures", BUSY],
])("ends on the last choice, whatever %s come late", async (_, fault) => {
  const { stats, customers } = await openPage();
  const held = ["overview", "dimension", "customerList"].map((name) =>
    server.fault(STATS + name, { ...fault, hold: true }),
  );
  stats.setDateRange(DateType.Custom, "2001-01-01", "2001-01-02");
  expect([stats.currentOverview, stats.currentDimension]).toEqual([undefined, undefined]);
  // Each hold must have caught its request before the next choice is made, otherwise it could
  // catch a newer one.
  await vi.waitFor(() => expect(held.map(({ hits }) => hits)).toEqual([1, 1, 1]));

  stats.setDateRange(DateType.Last30Days);
  stats.setActiveTab("order");
  const shown = () => [
    stats.currentOverview?.msgCount,
    stats.currentDimension?.orderCount,
    customers.total,
  ];
  await vi.waitFor(() => expect(shown().every(Boolean)).toBe(true));
  const last = shown();
  for (const one of held) one.release();
  await settled();
  expect(shown()).toEqual(last);
  expect([toast.current, customers.paging.failed]).toEqual([null, undefined]);
});

it("keeps the figures after a failed pull, and shows none under a choice that failed", async () => {
  const { stats, handleRefresh } = await openPage();
  const { overview } = stats;
  server.fault(`${STATS}overview`, { ...BUSY, lasting: true });
  await handleRefresh();
  expect(stats.currentOverview).toBe(overview);
  expect(toast.current?.text).toBe("服务繁忙");

  toast.show("");
  stats.setDateRange(DateType.Today);
  await vi.waitFor(() => expect(toast.current?.text).toBe("服务繁忙"));
  expect(stats).toMatchObject({ overview, currentOverview: undefined, loading: false });
});

it("asks for a failed page again, and for a next page once", async () => {
  const page = await openPage();
  const { customers } = page;
  customers.pageSize = 2;
  server.fault(`${STATS}customerList`, BUSY);
  await page.handleRefresh();
  expect([page.refreshState, customers.total]).toEqual([RefreshState.Failure, 0]);

  takeRequests();
  await page.handleLoadMore();
  server.fault(`${STATS}customerList`, BUSY);
  await page.handleLoadMore();
  expect([page.refreshState, customers.datas.size]).toEqual([RefreshState.Failure, 2]);
  await Promise.all([page.handleLoadMore(), page.handleLoadMore()]);
  const pages = takeRequests().filter(({ name }) => name === "customerList");
  // After the failed refresh the first call asks for page 1, the second fails on page 2, and the
  // two simultaneous calls share one more request for page 2. Two pages of two make four
  // customers.
  expect(pages.map(({ body }) => body.pageNo)).toEqual([1, 2, 2]);
  expect(customers.datas.size).toBe(4);
});

it("does nothing more once the page has closed", async () => {
  const page = new WxStatsPageStore();
  const opened = page.open();
  // Closes the page while its opening requests are still out, so whatever `open` would ask next
  // must be left undone.
  page.dispose();
  await opened;
  expect(takeNames()).not.toContain("overview");
});

it("lets only a manager see others, and only their own team", async () => {
  const { stats, customers } = await openPage();
  expect(stats.overview.customerCount).toBe(customers.total);
  expect(stats.staffList.map(({ staffName }) => staffName)).toEqual(["陈志强", "黄美玲", "吴海涛"]);
  const colleague = { ...stats.scope, staffId: stats.staffList[1]?.staffId };

  server.fault(`${STATS}staffList`, BUSY);
  expect((await openPage()).stats.isManager).toBe(false);

  await startLocalApp(server, PHONES.seller);
  expect((await openPage()).stats.isManager).toBe(false);
  // The scope was built under a manager's session and is sent under a seller's, so the refusal
  // comes from the server and doesn't depend on the toggle being hidden.
  await expect(fetchStatsOverview(colleague)).rejects.toThrow("无权查看该员工的统计");
});
