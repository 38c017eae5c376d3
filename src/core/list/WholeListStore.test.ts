/*
 * Checks a store that gathers all pages of a list in one reload. The subclass serves slices of an
 * array and notes how many rows were visible at each request, so the tests see both the number of
 * requests and that nothing is shown early.
 */
import { expect, test } from "vitest";
import type { PageRequest } from "./ListBaseStore";
import { WholeListStore } from "./WholeListStore";

const staff = (count: number) => Array.from({ length: count }, (_, n) => ({ id: n + 1 }));

class Staff extends WholeListStore<{ id: number }> {
  /** How many rows were shown when each page was requested. */
  readonly shownAtRequest: number[] = [];
  /**
   * Page numbers start at 1, so 0 fails none.
   */
  failingPage = 0;

  constructor(
    private readonly all: { id: number }[],
    private readonly claimedTotal = all.length,
  ) {
    super();
  }

  override async executeRequest({ pageNo, pageSize }: PageRequest) {
    this.shownAtRequest.push(this.dataSource.length);
    if (pageNo === this.failingPage) throw new Error("网络异常");
    const rows = this.all.slice((pageNo - 1) * pageSize, pageNo * pageSize);
    // Not every page has to send the total.
    const total = pageNo === 2 ? null : this.claimedTotal;
    return { code: 0, data: { rows, total, sum: { page: pageNo } } };
  }
}

// Pages hold 20 rows: 45 rows take three. With 25 rows and a claimed total of 99, the short second
// page doesn't end the reading, but the empty third does.
test.each([
  ["every page", 45, 45, 3],
  ["no page beyond the total", 40, 40, 2],
  ["no page after one that brought nothing", 25, 99, 3],
])("a reload asks for %s and only then shows the rows", async (_case, count, total, requests) => {
  const store = new Staff(staff(count), total);
  await store.reload();
  expect(store.shownAtRequest).toEqual(Array(requests).fill(0));
  expect(store.dataSource).toHaveLength(count);
  expect(store.isNoMoreData).toBe(true);
  // The sum comes from the first page, though later pages send their own.
  expect(store.sumInfo).toEqual({ page: 1 });
});

test("a later page that fails leaves no part of the list", async () => {
  const store = new Staff(staff(45));
  store.failingPage = 3;
  await expect(store.reload()).rejects.toThrow("网络异常");
  expect(store.dataSource).toEqual([]);
  expect(store.paging.failed).toBe("first");
});

test("a load that was overtaken asks for no further page", async () => {
  const store = new Staff(staff(45));
  await Promise.all([store.reload(), store.reload()]);
  // One request from the overtaken reload, three from the second.
  expect(store.shownAtRequest).toHaveLength(4);
});
