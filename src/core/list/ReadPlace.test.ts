import { expect, it } from "vitest";
import { losesNoRow } from "@/testing/changingList";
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

it("a total that wavers doesn't keep the list from growing", async () => {
  const store = new ListBaseStore<{ id: number }>();
  let answers = 0;
  store.executeRequest = async ({ pageNo }) => {
    const rows = Array.from({ length: 20 }, (_, n) => ({ id: pageNo * 20 + n }));
    answers += 1;
    return { data: { rows, total: 100 - (answers % 2) } };
  };
  await store.reload();
  for (let scrolls = 0; scrolls < 4; scrolls += 1) await store.loadMore();
  expect([store.datas.size, store.isNoMoreData]).toEqual([100, true]);
});

it("a list without a total, whose end only an empty page tells, doesn't begin anew there", async () => {
  const store = new ListBaseStore<{ name: number }>();
  store.executeRequest = async ({ pageNo }) => {
    const rows =
      pageNo > 2 ? [] : Array.from({ length: 20 }, (_, n) => ({ name: pageNo * 20 + n }));
    return { data: { rows } };
  };
  await store.reload();
  for (let scrolls = 0; scrolls < 5; scrolls += 1) await store.loadMore();
  expect(store.datas.size).toBe(40);
});
