/*
 * Tests how the arrears store and its category behave when answers come late, malformed or not at
 * all. Each test talks to a local backend that records requests and can be told to hold or replace
 * an answer. Most races follow one pattern: hold a request, change something, release the answer,
 * then check that it had no effect. The last two tests hold back the access check instead of a
 * server answer.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { CommonStore } from "@/session/commonStore";
import { SessionRelayCoordinator, type SessionRelayResult } from "@/session/relay";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { ArrearsCategory } from "./ArrearsCategory";
import { ArrearsStore } from "./ArrearsStore";

const SHOPS = "/api/workphone/arrears/shop-list";
const SELLERS = "/api/workphone/arrears/seller-list";
const LIST = "/api/workphone/arrears/client-list";

let server: Backend;
let store: ArrearsStore;

// Restoring the mocks undoes the spy that category() sets, and a new store starts without filters,
// rows or a total from the test before.
beforeEach(async () => {
  vi.restoreAllMocks();
  server = await startLocalApp();
  store = new ArrearsStore();
});

const asked = (path: string) => server.requests.filter((one) => one.path === path);
const answerWith = (path: string, data: object) =>
  server.fault(path, { envelope: { code: 0, data } });
const changeUser = (change: object) => CommonStore.setUser({ ...CommonStore.user, ...change });

/** Holds the answer to what `ask` sends. The returned function releases it and awaits `ask`. */
async function held(path: string, ask: () => Promise<unknown>) {
  const fault = server.fault(path, { hold: true });
  const asking = ask();
  // The request must have reached the server before the test goes on. Otherwise a change could
  // still get into the request instead of overtaking its answer.
  await vi.waitFor(() => expect(fault.hits).toBe(1));
  return () => {
    fault.release();
    return asking;
  };
}

test("badge and list share one filter load, start with the account's own shop and seller, and agree", async () => {
  await Promise.all([store.prefetchBadgeTotal(), store.loadFilterCandidates()]);
  const badge = store.total;
  expect([store.shopName, store.sellerName, store.listData]).toEqual(["东门档口", "林晓雯", []]);
  await store.prefetchBadgeTotal();
  await store.loadFilterCandidates();
  // Still one request each: the second badge call stops because the total is above zero, and the
  // second filter load because shop and seller are both there.
  expect([SHOPS, SELLERS, LIST].map((path) => asked(path).length)).toEqual([1, 1, 1]);

  await store.reload();
  while (!store.isNoMoreData) await store.loadMore();
  expect(store.listData).toHaveLength(badge);
});

test("a slow badge doesn't overwrite the list's total", async () => {
  const release = await held(LIST, () => store.prefetchBadgeTotal());
  // The held badge request has used up the first fault, so this answer goes to the list. The badge
  // has also loaded the filters by now, without which reload would reject.
  answerWith(LIST, { rows: [{ dwid: 1 }], total: 1 });
  await store.reload();
  await release();
  expect(store.total).toBe(1);
});

// The first two changes are noticed when the page arrives, by its filter signature and its route
// tag. The clear also disposes of the running loads.
test.each([
  ["another shop", () => store.setShop(store.shopOptions[1])],
  ["another route", () => changeUser({ capabilities: [] })],
  ["a clear", () => store.clearAfterCapabilityHidden()],
])("a page that was asked for before %s is dropped", async (_name, change) => {
  await store.loadFilterCandidates();
  const release = await held(LIST, () => store.reload());
  change();
  await release();
  expect([store.listData, store.total, store.paging.accepted]).toEqual([[], 0, 0]);
});

test.each([
  ["without a code", { data: { rows: [{ dwid: 1 }], total: 1 } }],
  ["without an envelope", { rows: [{ dwid: 1 }], total: 1 }],
  ["without data", { code: 0, rows: [{ dwid: 1 }], total: 1 }],
])("badge and list take an answer %s", async (_name, envelope) => {
  // Lasting, because the badge and the list each send a request; a plain fault answers just one.
  server.fault(LIST, { envelope, lasting: true });
  await store.prefetchBadgeTotal();
  expect(store.total).toBe(1);
  await store.reload();
  expect(store.listData.map(({ customerId }) => customerId)).toEqual(["1"]);
});

test("a page without a total keeps the last one, and an empty page ends the list despite its total", async () => {
  await store.loadFilterCandidates();
  await store.reload();
  const { total } = store;
  answerWith(LIST, { rows: [{ dwid: 1 }] });
  await store.loadMore();
  expect(store.total).toBe(total);
  answerWith(LIST, { rows: [], total: 500 });
  await store.loadMore();
  // Three requests are the first page and two more. The total of 500 promises further rows, but
  // the empty page still ends the list.
  expect([store.isNoMoreData, asked(LIST).length]).toEqual([true, 3]);
});

// In the second case the account's id 2 isn't among the sellers, so there is no own seller and the
// whole seller list is dropped.
test.each([
  ["is refused", { code: 1 }],
  ["lacks the account", { code: 0, data: { sellers: [{ id: "1" }], userSellerIdText: "2" } }],
])("a seller list that %s only removes the seller filter", async (_name, envelope) => {
  server.fault(SELLERS, { envelope });
  await store.loadFilterCandidates();
  expect(store).toMatchObject({ canLoadList: true, sellerAvailable: false, sellerId: undefined });

  // Without sellers the filters count as incomplete, so this load asks again. The shops are kept,
  // hence the single shop request.
  await store.loadFilterCandidates();
  expect([store.sellerName, asked(SHOPS).length]).toEqual(["林晓雯", 1]);
});

// An undefined seller is a deliberate choice of all, which the new seller list must not replace.
// Seller 7 isn't in that list, so the account's own takes over.
test.each([
  ["all sellers stay chosen", undefined, ""],
  ["the account's own seller replaces one who left", { id: "7", name: "", code: "X" }, "林晓雯"],
])("after the business system was away, %s", async (_name, seller, nameAfter) => {
  await store.loadFilterCandidates();
  store.setSeller(seller);
  answerWith(LIST, { businessAvailable: false });
  await store.reload();
  expect(store.canLoadList).toBe(false);

  // With the business system marked away, the shops are asked for again as well, and their answer
  // is what makes the list loadable.
  await store.loadFilterCandidates();
  expect([store.canLoadList, store.sellerName]).toEqual([true, nameAfter]);
});

test("filters that arrive after the store was cleared change nothing", async () => {
  const release = await held(SHOPS, () => store.loadFilterCandidates());
  store.clearAfterCapabilityHidden();
  // The clear made this filter load late, so it rejects before it takes any shop, and the reload
  // below finds no filters.
  await expect(release()).rejects.toThrow("arrears_capability_changed");
  await expect(store.reload()).rejects.toThrow("请先加载门店筛选");
});

/** The category, with access checks that the test answers, in the order in which they began. */
function category() {
  const checks: ((status: "fresh" | "discarded") => Promise<void>)[] = [];
  vi.spyOn(SessionRelayCoordinator, "refreshBeforeCapabilityNavigation").mockImplementation(
    () =>
      new Promise<SessionRelayResult>((resolve) => {
        checks.push((status) => {
          resolve({ status, user: undefined });
          // Also waits for the dynamic import of the store, which the category needs besides the
          // answer before it can open.
          return vi.dynamicImportSettled();
        });
      }),
  );
  return { arrears: new ArrearsCategory(), checks };
}

test("an access check that a later choice has overtaken opens nothing", async () => {
  const { arrears, checks } = category();
  // The second choice disposes of the first one's load, so the answer below finds it late.
  expect([arrears.choose("arrears"), arrears.choose("all")]).toEqual([false, true]);
  await checks[0]?.("fresh");
  expect(arrears.isOpen).toBe(false);
});

test("an open list ignores the badge's older check, but closes when access is lost", async () => {
  const { arrears, checks } = category();
  const stop = arrears.follow();
  // The badge waits 1000 ms before its check, which waitFor's default timeout of the same length
  // could miss. This check is number 0, and the list's is number 1.
  await vi.waitFor(() => expect(checks).toHaveLength(1), { timeout: 4000 });
  arrears.choose("arrears");
  await checks[1]?.("fresh");
  const { shown } = arrears;
  await shown?.loadFilterCandidates();
  // The refused badge check would clear the store if the list weren't open.
  await checks[0]?.("discarded");
  expect([arrears.isOpen, shown?.filtersReady]).toEqual([true, true]);

  // The reaction on visibility runs synchronously, so the list is closed and its filters are gone
  // by the next line.
  changeUser({ providerType: "QNDA" });
  expect([arrears.isOpen, shown?.filtersReady]).toEqual([false, false]);
  expect(arrears.option).toBeUndefined();
  stop();
});
