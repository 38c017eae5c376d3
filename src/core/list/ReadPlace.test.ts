/*
 * Runs a plain ListBaseStore, with only executeRequest replaced, against servers whose list or
 * total changes between requests or whose pages are incomplete. A reload sets the read position
 * and each loadMore goes on from it. The tests then look at the rows held and at whether the list
 * knows that it has ended.
 */
import { expect, it } from "vitest";
import { ChangingList, losesNoRow } from "@/testing/changingList";
import { asId, asPage, required } from "../reading/answer";
import { ListBaseStore } from "./ListBaseStore";

it("a list that changes while it is being read loses no row", () =>
  losesNoRow((server) => {
    const store = new ListBaseStore<{ id: number }>();
    store.executeRequest = async ({ pageNo }) => {
      const { ids, total } = server.page(pageNo);
      return { data: { rows: ids.map((id) => ({ id })), total } };
    };
    return {
      load: () => store.reload(),
      scroll: () => store.loadMore(),
      shown: () => store.dataSource.map(({ id }) => id),
      hasEnded: () => store.isNoMoreData,
      remove: (id) => store.delete(id),
    };
  }));

it("deleting a row while a colleague deletes another skips none", async () => {
  const server = new ChangingList(Array.from({ length: 22 }, (_, n) => n + 1));
  const store = new ListBaseStore<{ id: number }>();
  const asked: number[] = [];
  store.executeRequest = async ({ pageNo }) => {
    const { ids, total } = server.page(pageNo);
    // The third answer's rows were taken before this removal, so they still include row 1. The
    // delete moves the read position from 19 to 18, which makes the store ask again.
    if (asked.push(pageNo) === 3) {
      server.remove(1);
      store.delete(1);
    }
    return { data: { rows: ids.map((id) => ({ id })), total } };
  };
  await store.reload();
  server.meanwhile.push(() => server.remove(21));
  for (let scrolls = 0; scrolls < 3 && !store.isNoMoreData; scrolls += 1) await store.loadMore();
  expect(store.dataSource.map(({ id }) => id)).toEqual(server.ids);
  // Page 2 reports 21 rows instead of 22, so the position falls from 20 to 19, back inside page 1.
  expect(asked).toEqual([1, 2, 1, 1]);
});

it("a total that goes up and down doesn't keep the list from growing", async () => {
  const store = new ListBaseStore<{ id: number }>();
  let answers = 0;
  store.executeRequest = async ({ pageNo }) => {
    const rows = Array.from({ length: 20 }, (_, n) => ({ id: pageNo * 20 + n }));
    answers += 1;
    // Odd answers say 99, even ones 100. Page 3 first sends the reader back to page 2; when it
    // brings 99 again, it is taken.
    return { data: { rows, total: 100 - (answers % 2) } };
  };
  await store.reload();
  for (let scrolls = 0; scrolls < 4; scrolls += 1) await store.loadMore();
  expect([store.datas.size, store.isNoMoreData]).toEqual([100, true]);
});

it("a list isn't read beyond its end when the phone leaves out a row", async () => {
  const readPage = asPage({ id: required(asId) });
  const store = new ListBaseStore<{ id: unknown }>();
  // The position counts both rows sent, not the one held, and so reaches the total of 2.
  store.executeRequest = async () => ({ data: readPage({ rows: [{ id: 1 }, {}], total: 2 }) });
  await store.reload();
  expect([store.datas.size, store.isNoMoreData]).toEqual([1, true]);
});

it.each([
  ["without a total, whose end only an empty page tells,", undefined, 0],
  ["whose first page alone names the total", 40, 40],
])("a list %s is read to its end and doesn't start again there", async (_, total, shown) => {
  const store = new ListBaseStore<{ name: number }>();
  store.executeRequest = async ({ pageNo }) => {
    const rows =
      pageNo > 2 ? [] : Array.from({ length: 20 }, (_, n) => ({ name: pageNo * 20 + n }));
    return { data: { rows, ...(pageNo === 1 && total && { total }) } };
  };
  await store.reload();
  for (let scrolls = 0; scrolls < 5; scrolls += 1) await store.loadMore();
  // Without an id, rows are keyed by position, so reading page 1 again would add keys from 40 on.
  expect([store.datas.size, store.total]).toEqual([40, shown]);
});
