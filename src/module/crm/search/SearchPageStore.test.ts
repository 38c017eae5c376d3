/*
 * Checks the quick search store against a local server: which keyword each page is requested with,
 * how the history is ordered and limited, and whose history it is. A second store built in the
 * same test stands for the screen being opened later, as it can know the history from storage
 * alone.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { deviceStorage } from "@/core/platform/storage";
import { CommonStore } from "@/session/commonStore";
import type { CurrentUser } from "@/session/user";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { SearchPageStore } from "./SearchPageStore";
import { searchApiOpts } from "./searchKeys";

let server: Backend;
beforeEach(async () => {
  server = await startLocalApp();
});

/**
 * Reads device storage directly, past the store, to see what was really written and under how many
 * keys.
 */
async function storedHistories() {
  const names = await deviceStorage.getAllKeys();
  const own = names.filter((name) => name.startsWith("searchHistory"));
  return Promise.all(own.map(deviceStorage.getItem));
}

const sent = (path: string) =>
  server.requests.filter((one) => one.path === path).map(({ body }) => body);

test("the next page belongs to the search, not to what was typed since", async () => {
  const store = new SearchPageStore(searchApiOpts.formal, { shopId: 3 });
  store.search("139");
  await store.reload();
  store.type("1390");
  await store.loadMore();
  // Both pages must carry "139", though the field already says "1390" when the second is
  // requested.
  const fields = { pageSize: 20, searchKeyWord: "139", searchToken: "139", scope: 3, shopId: 3 };
  expect(sent("/api/workphone/customer/list")).toMatchObject([
    { ...fields, pageNum: 1 },
    { ...fields, pageNum: 2 },
  ]);
  // Two pages of 20 rows. Each request notes its keyword, yet the history has it once.
  expect([store.datas.size, store.searchHistoryList]).toEqual([40, ["139"]]);
});

test("the history keeps the last five texts, each once, until it is cleared", async () => {
  const store = new SearchPageStore();
  // The second "b" moves to the front instead of being added, giving b, d, c, a. After "e" and "f"
  // there would be six, so "a" drops out.
  for (const text of ["a", "b", "c", "d", "b", "e", "f"]) store.pushSearchHistory(text);
  const later = new SearchPageStore();
  await later.getSearchHistory();
  expect(later.searchHistoryList).toEqual(["f", "e", "b", "d", "c"]);
  later.pushSearchHistory("g");
  later.clearHistory();
  await later.getSearchHistory();
  expect(later.searchHistoryList).toEqual([]);
  // Saving isn't awaited by the store, so the check is repeated until the write has arrived.
  await vi.waitFor(async () => expect(await storedHistories()).toEqual(["[]"]));
});

test("the next employee on the phone doesn't see what the last one searched for", async () => {
  const last = new SearchPageStore();
  last.pushSearchHistory("13800000000");
  CommonStore.setUser({ ...CommonStore.user, staffId: 7, staffIdText: "7" } as CurrentUser);
  // The old store keeps the account it was created with, so this late text must not reach the next
  // employee.
  last.pushSearchHistory("late");
  const next = new SearchPageStore();
  await next.getSearchHistory();
  expect(next.searchHistoryList).toEqual([]);
});

test("a search for opportunities goes to the gateway, and an empty field sends nothing", async () => {
  server.fault(searchApiOpts.business, {
    envelope: { code: 0, data: { total: 1, rows: [{ id: 1 }] } },
  });
  const store = new SearchPageStore();
  // Nothing was searched for yet, so this load must not show up among the requests checked below.
  await store.reload();
  store.search("童装");
  await store.reload();
  expect(sent(searchApiOpts.business)).toMatchObject([{ jsonParam: { searchKeyWord: "童装" } }]);
  expect(store.total).toBe(1);
});
