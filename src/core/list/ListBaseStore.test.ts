/*
 * Pins down how ListBaseStore collects server pages into keyed rows while the server's list
 * changes between two requests. PagedStore plays the server: it slices its current rows by the
 * requested page and notes each page number, so a test can compare what was asked for with what is
 * held. Other tests replace `executeRequest` to bring errors, odd bodies or answers in the wrong
 * order. Most of the delicate cases concern rows that slip from one page to another after a
 * removal or an insertion.
 */
import {
  autorun,
  computed,
  makeObservable,
  observable,
  observe,
  reaction,
  runInAction,
} from "mobx";
import { expect, it, vi } from "vitest";
import { raiseLoginCount } from "../storage/login";
import { ListBaseStore, type PageAnswer, type PageRequest } from "./ListBaseStore";
import { RefreshState } from "./refreshState";

interface Row {
  id?: number;
  name?: string;
  customerInfo?: object;
}

/**
 * Both ends are included: rows(1, 45) makes 45 rows with the ids 1 to 45.
 */
const rows = (from: number, to: number): Row[] =>
  Array.from({ length: to - from + 1 }, (_, index) => ({ id: from + index }));

/** A server whose rows can be changed between two pages. */
class PagedStore extends ListBaseStore<Row> {
  server: Row[] = rows(1, 45);
  readonly pages: number[] = [];

  /**
   * Page 3 of 45 rows is slice(40, 60) and brings 5. The total is the server's length at this
   * moment, so it changes along with `server`.
   */
  override async executeRequest({ pageNo, pageSize }: PageRequest): Promise<PageAnswer<Row>> {
    this.pages.push(pageNo);
    const page = this.server.slice((pageNo - 1) * pageSize, pageNo * pageSize);
    return { code: 0, data: { rows: page, total: this.server.length } };
  }
}

const ids = (store: ListBaseStore<Row>) => store.dataSource.map((row) => row.id);

it("pages until every row is held", async () => {
  const store = new PagedStore();
  await store.reload();
  expect([store.total, store.isNoMoreData, store.isReloadEnd]).toEqual([45, false, true]);
  await store.loadMore();
  await store.loadMore();
  expect(store.pages).toEqual([1, 2, 3]);
  expect(ids(store)).toEqual(rows(1, 45).map((row) => row.id));
  expect(store.isNoMoreData).toBe(true);
});

it("renders a first page once: the rows appear in the same render in which the load ends", async () => {
  const store = new PagedStore();
  const reload = store.reload();
  const renders: unknown[] = [];
  // The autorun starts while the reload is running and records each state a screen would draw. A
  // third entry would mean that the rows and the end of the load came in separate steps.
  autorun(() => renders.push([ids(store).length, store.paging.refreshState(store.isNoMoreData)]));
  await reload;
  expect(renders).toEqual([
    [0, RefreshState.Waiting],
    [20, RefreshState.Idle],
  ]);
});

it("misses no row and comes to an end after a row was deleted", async () => {
  const store = new PagedStore();
  await store.reload();
  store.replaceOne({ ...store.datas.get("7"), check: true } as Row);
  // Without row 5, row 21 moves up from page 2 to page 1. Going straight on to page 2 would bring
  // 22 to 41 and miss it, so the store has to read a page again.
  store.server = store.server.filter((row) => row.id !== 5);
  store.delete(5);
  expect(store.total).toBe(44);

  // The limit of 9 rounds makes a list that never ends fail the test instead of hanging it.
  for (let page = 0; page < 9 && !store.isNoMoreData; page += 1) await store.loadMore();
  expect(new Set(ids(store))).toEqual(new Set(store.server.map((row) => row.id)));
  expect(store.dataSource).toHaveLength(44);
  // Row 7 was ticked before its page could come again; the tick must survive that.
  expect(store.datas.get("7")?.check).toBe(true);

  await store.reload();
  await store.loadMore();
  expect(store.pages.slice(-2)).toEqual([1, 2]);
});

it.each([
  ["this phone's", (store: PagedStore) => store.delete(5)],
  ["a colleague's", () => {}],
])("loses no row when a page's total already reflects %s removal", async (_whose, tell) => {
  const store = new PagedStore();
  store.server = rows(1, 41);
  await store.reload();
  store.server = store.server.filter((row) => row.id !== 5);
  // Page 2 now brings 22 to 41, so 40 rows are held and the total says 40. Yet row 21 is missing
  // and row 5 is out of date, which is why equal counts alone must not end the list.
  await store.loadMore();
  tell(store);
  for (let page = 0; page < 9 && !store.isNoMoreData; page += 1) await store.loadMore();
  expect(store.total).toBe(40);
  // Only containment is checked, because after a colleague's removal nothing tells the store to
  // drop row 5.
  expect(ids(store)).toEqual(expect.arrayContaining(store.server.map((row) => row.id)));
});

it("skips pages whose rows are all held already, and a deleted row stays away", async () => {
  const store = new PagedStore();
  store.server = rows(1, 65);
  await store.reload();
  await store.loadMore();
  store.delete(5);
  // The new row 99 fills the gap left by row 5, so page 2 is again 21 to 40, all held. The same
  // call must go on to page 3, whose rows 41 to 60 raise the 39 held to 59.
  store.server = [{ id: 99 }, ...store.server.filter((row) => row.id !== 5)];
  await store.loadMore();
  expect([store.pages, store.datas.size]).toEqual([[1, 2, 2, 3], 59]);

  // The server still lists row 50, so an answer under way can bring it back after the phone has
  // deleted it.
  const bringsItAgain = store.loadMore();
  store.delete(50);
  await bringsItAgain;
  expect(store.datas.has("50")).toBe(false);
});

it("reloads as far as it was read, also if it shows fewer rows than came", async () => {
  const store = new PagedStore();
  // Page 1 is one id 20 times; page 2 has it 5 times more and then 2 to 16. That makes 16 rows out
  // of two pages, so a reload that measured its depth by the rows held would stop after one page
  // with a single row.
  store.server = [...new Array(25).fill({ id: 1 }), ...rows(2, 21)];
  await store.reload();
  await store.loadMore();
  await store.reload(true);
  expect(store.datas.size).toBe(16);
});

it("ends when the server has nothing more, whatever its total says", async () => {
  const store = new PagedStore();
  await store.reload();
  store.server = store.server.slice(0, 20);
  // An empty page ends the list, although only 20 of the claimed 45 rows are held.
  store.executeRequest = async () => ({ code: 0, data: { rows: [], total: 45 } });
  await store.loadMore();
  expect(store.isNoMoreData).toBe(true);
});

it("after an action, keeps the rows and as many pages as it shows, and empties only if that fails", async () => {
  const store = new PagedStore();
  await store.reload();
  await store.loadMore();
  store.server = [{ id: 99 }, ...store.server];
  const reload = store.reload(true);
  // Checked before the reload is awaited: the 40 old rows stay visible while it runs.
  expect(store.datas.size).toBe(40);
  await reload;
  expect(ids(store)).toEqual([99, ...rows(1, 39).map((row) => row.id)]);

  // At its end, what moves onto the next page is loaded too, but no more than that page.
  await store.loadMore();
  // The list had ended with 46 rows on three pages. With 15 more there are 61, so the last one
  // falls onto page 4, which is fetched as well.
  store.server = [...rows(101, 115), ...store.server];
  await store.reload(true);
  expect([store.datas.size, store.isNoMoreData]).toEqual([61, true]);
  // Now there are 121 rows. The four pages read before and one further page give 100, so the list
  // is no longer at its end.
  store.server = [...rows(201, 260), ...store.server];
  await store.reload(true);
  expect([store.datas.size, store.isNoMoreData]).toEqual([100, false]);

  // Another list begins with its first page.
  const { executeRequest } = store;
  // Emptying the rows during the first request stands for a switch to another list, after which
  // the earlier depth of several pages no longer counts.
  store.executeRequest = async (request) => {
    if (request.pageNo === 1) store.setDatas([]);
    return executeRequest.call(store, request);
  };
  await store.reload(true);
  expect(store.datas.size).toBe(20);

  store.executeRequest = async () => ({ code: 500 });
  await expect(store.reload(true)).rejects.toThrow();
  expect([store.datas.size, store.paging.failed]).toEqual([0, "first"]);
});

it("requests a page again that a subclass has dropped", async () => {
  const store = new (class extends PagedStore {
    drops = 0;
    override dealResponse(answer: PageAnswer<Row>, replace?: boolean) {
      // While `drops` is above zero an answer is swallowed and the count goes down, so setting it
      // to 1 loses exactly one page.
      if (this.drops-- <= 0) super.dealResponse(answer, replace);
    }
  })();
  await store.reload();
  store.drops = 1;
  await store.loadMore();
  // Page 2 is asked for once more after the lost answer, and the two simultaneous calls share that
  // one request.
  await Promise.all([store.loadMore(), store.loadMore()]);
  expect([store.pages, ids(store)]).toEqual([[1, 2, 2], rows(1, 40).map((row) => row.id)]);
});

// The server's `msg` is shown only if it is a text; an object, a page of HTML, null or an empty
// record leads to the general message.
it.each([
  [{ code: 500, msg: "系统繁忙" }, "系统繁忙"],
  [{ code: 500, msg: {} }, "数据加载失败，请重试"],
  ["<html>", "数据加载失败，请重试"],
  [null, "数据加载失败，请重试"],
  [{}, "数据加载失败，请重试"],
])("treats %j as a failed page, not as the end or an empty list", async (body, message) => {
  const store = new PagedStore();
  await store.reload();
  store.executeRequest = async () => body as PageAnswer<Row>;
  await expect(store.loadMore()).rejects.toThrow(message);
  // A failed next page leaves the total and the end mark alone, so the list can still go on from
  // where it was.
  expect([store.total, store.isNoMoreData, store.paging.failed]).toEqual([45, false, "next"]);
  await expect(store.reload()).rejects.toThrow(message);
  expect(store.paging.failed).toBe("first");
});

it.each([
  { data: { rows: rows(1, 2), total: 2 } },
  { rows: rows(1, 2), total: 2 },
  { code: 0, rows: rows(1, 2), total: 2 },
])("accepts a page without a code or with bare rows: %j", async (body) => {
  const store = new PagedStore();
  store.executeRequest = async () => body;
  await store.reload();
  expect([ids(store), store.isNoMoreData]).toEqual([[1, 2], true]);
});

it("shows only what the newest reload asked for", async () => {
  const store = new ListBaseStore<Row>();
  const answers: ((answer: PageAnswer<Row> | Promise<never>) => void)[] = [];
  store.executeRequest = () => new Promise((resolve) => answers.push(resolve));
  const page = (...numbers: number[]) => ({
    code: 0,
    data: { rows: numbers.map((id) => ({ id })), total: 9 },
  });

  // Four calls lead to three requests, since the last `loadMore` sends none of its own while a
  // reload is running. The answers then come out of order, and only the newest reload's row 3 may
  // stay.
  const loads = [store.loadMore(), store.reload(), store.reload(), store.loadMore()];
  await vi.waitFor(() => expect(answers).toHaveLength(3));
  answers[2]?.(page(3));
  answers[0]?.(page(1));
  // Even the failure of an overtaken reload must stay silent, or Promise.all below would reject.
  answers[1]?.(Promise.reject(new Error("too late to matter")));
  await Promise.all(loads);
  expect(ids(store)).toEqual([3]);

  const ofOldLogin = store.loadMore();
  await vi.waitFor(() => expect(answers).toHaveLength(4));
  // The login changes while a page is on its way, so row 4 belongs to the earlier login and must
  // not appear.
  raiseLoginCount();
  answers[3]?.(page(4));
  await ofOldLogin;
  expect(ids(store)).toEqual([3]);
});

it("a failed reload leaves the list empty and throws its error to the caller", async () => {
  const store = new PagedStore();
  await store.reload();
  store.executeRequest = () => Promise.reject(new Error("网络未连接"));
  await expect(store.reload()).rejects.toThrow("网络未连接");
  expect([store.datas.size, store.isReloadEnd, store.formatTabCount("")]).toEqual([0, false, ""]);
  await expect(new ListBaseStore().reload()).rejects.toThrow("需要子类实现");
});

it("keeps arrival order under numeric keys and gives rows without a key a number", () => {
  const store = new ListBaseStore<Row>();
  store.dealResponse({ data: { rows: [{ id: 30 }, { id: 4 }], total: 4 } }, true, true);
  store.dealResponse({ data: { rows: [{ name: "无编号" }, null, { id: 30, customerInfo: {} }] } });
  // A plain object would list the key 4 before 30; the rows have to keep the order in which they
  // came. The two rows without an id get the next numbers, 2 and 3.
  expect([...store.datas.keys()]).toEqual(["30", "4", "2", "3"]);
  // Row 30 came a second time without a tick and keeps the one from its first arrival. Having
  // `customerInfo` gives it customerType 1.
  expect(store.datas.get("30")).toEqual({ id: 30, customerInfo: {}, check: true, customerType: 1 });
  expect(store.datas.get("2")).toEqual({ name: "无编号", check: false, customerType: 0 });
});

it("replaces one record and leaves every other one as it was", () => {
  const store = new ListBaseStore<Row>();
  store.setDatas(rows(1, 3));
  const before = store.dataSource;
  const seen = vi.fn();
  reaction(() => store.dataSource, seen);

  // The tick is set on the very object the store gave out. The store must still put a new object
  // in its place, or the comparison below would find row 2 unchanged.
  const ticked = Object.assign(before[1] as Row, { check: true });
  store.replaceOne(ticked);
  // No row has the key 99, so nothing is added and the reaction stays at one call.
  store.replaceOne({ id: 99 });
  expect(seen).toHaveBeenCalledTimes(1);
  expect(store.dataSource.map((row, index) => row === before[index])).toEqual([true, false, true]);
});

it("does the same work for a next page however many rows the list holds", async () => {
  const store = new PagedStore();
  let copied = 0;
  const countedRow = (id: number): Row => ({
    id,
    // Copying a row reads this getter, so `copied` counts the work on rows. Rebuilding the whole
    // list for each page would make it grow with the list.
    get name() {
      copied += 1;
      return "";
    },
  });
  store.server = Array.from({ length: 10_000 }, (_, id) => countedRow(id));
  // Keeps `dataSource` observed, so that the work of recomputing it after each page is counted
  // too.
  reaction(
    () => store.dataSource,
    () => {},
  );
  await store.reload();
  const forFirstPage = copied;
  while (!store.isNoMoreData) {
    copied = 0;
    await store.loadMore();
    expect(copied).toBe(forFirstPage);
  }
  expect(store.dataSource).toHaveLength(10_000);
});

it("knows only the selected tab's count, and splits the filter's period into its two fields", async () => {
  const store = new PagedStore();
  store.tabState = 1;
  await store.reload();
  expect([store.formatTabCount(1), store.formatTabCount("2")]).toEqual([45, ""]);
  store.setFilterData({ proDate: { start: "2024-05-01", end: "2024-05-31" }, cityId: 3 });
  expect(store.filterData).toEqual({
    proDateBegin: "2024-05-01",
    proDateEnd: "2024-05-31",
    cityId: 3,
  });
});

it("lets a subclass bring its own fields, its own rows to show and its own request fields", async () => {
  class Followed extends PagedStore {
    keyword = "";
    constructor() {
      super();
      this.mapKey = "name";
      makeObservable(this, { keyword: observable });
    }
    override get dataSource() {
      return super.dataSource.filter((row) => row.name !== this.keyword);
    }
    override formData() {
      // This page size wins over the store's own. Only the first two rows are loaded, which is why
      // the third is absent below.
      return { keyword: this.keyword, pageSize: 2 };
    }
  }
  const store = new Followed();
  store.server = [{ name: "甲" }, { name: "乙" }, { name: "丙" }];
  await store.reload();
  const shown = computed(() => store.dataSource.map((row) => row.name));
  const changes = vi.fn();
  observe(shown, changes);
  runInAction(() => {
    store.keyword = "甲";
  });
  expect(shown.get()).toEqual(["乙"]);
  expect(changes).toHaveBeenCalledTimes(1);
});
