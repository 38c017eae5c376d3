/*
 * Checks FullDataListBaseStore and the sorting beneath it with prepared answers and fake timers.
 * `storeOf` queues what the server gives, a load takes the next answer, and advancing the clock by
 * 500 ms lets the next rows appear. The later tests cover loads that overlap, failures that must
 * keep the rows, and the order that `sortRows` gives to mixed values.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { toast } from "../look/toast";
import { type FullAnswer, FullDataListBaseStore } from "./FullDataListBaseStore";
import { RefreshState } from "./refreshState";
import { sortRows } from "./sortValue";

/**
 * Each load takes the next answer and throws it if it is an Error. Once they run out the answer is
 * {}, which has no data and so counts as a failed load.
 */
const storeOf = (...answers: (FullAnswer<{ n: unknown }> | Error)[]) => {
  const store = new FullDataListBaseStore<{ n: unknown }>();
  store.fetchDataFromApi = async () => {
    const answer = answers.shift();
    if (answer instanceof Error) throw answer;
    return answer ?? {};
  };
  return store;
};
const numbers = (count: number) => ({
  data: { rows: Array.from({ length: count }, (_, n) => ({ n })) },
});

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  // Timers still waiting are run while the clock is fake, so none is carried over into the next
  // test.
  vi.runAllTimers();
  vi.useRealTimers();
});

it("shows a whole list 20 rows at a time", async () => {
  const store = storeOf(numbers(45));
  await store.fetchAllData();
  expect([store.dataSource.length, store.totalPages, store.refreshState]).toEqual([20, 3, 0]);
  for (const [shown, state] of [
    [40, RefreshState.Idle],
    [45, RefreshState.NoMoreData],
  ]) {
    store.loadNextPage();
    // The second call finds the footer already loading and returns, so a round adds one page: 20
    // rows become 40, not 45.
    store.loadNextPage();
    expect(store.refreshState).toBe(RefreshState.FooterRefreshing);
    await vi.advanceTimersByTimeAsync(500);
    expect([store.dataSource.length, store.refreshState]).toEqual([shown, state]);
  }
});

it("finds out with the first footer request that a short list is complete", async () => {
  const store = storeOf(numbers(7));
  await store.fetchAllData();
  // All 7 rows are shown already, yet the load ends in Idle. Only the footer request finds page 2
  // empty and sets NoMoreData.
  expect(store.refreshState).toBe(RefreshState.Idle);
  store.handleFooterRefresh();
  await vi.advanceTimersByTimeAsync(500);
  expect([store.dataSource.length, store.refreshState]).toEqual([7, RefreshState.NoMoreData]);
});

it("keeps its rows when a reload fails and says why", async () => {
  const store = storeOf(numbers(3), new Error("网络未连接"), {});
  await store.fetchAllData();
  await store.fetchAllData();
  expect([store.totalCount, store.refreshState]).toEqual([3, RefreshState.Failure]);
  expect([store.errorMessage, toast.current?.text]).toEqual(["网络未连接", "网络未连接"]);
  // The answer {} brings no data, which must count as a failure too and not replace the three rows
  // with an empty list.
  await store.fetchAllData();
  expect([store.totalCount, store.refreshState]).toEqual([3, RefreshState.Failure]);
});

it("loads again when the footer is pressed after a failure", async () => {
  const store = storeOf(numbers(45), new Error("网络未连接"), numbers(3));
  await store.fetchAllData();
  await store.fetchAllData();
  const pressed = store.handleFooterRefresh();
  expect(store.refreshState).toBe(RefreshState.HeaderRefreshing);
  await pressed;
  expect(store.totalCount).toBe(3);
});

it("drops an older answer, and the next rows if the list is sorted meanwhile", async () => {
  const store = storeOf();
  const answers: ((answer: FullAnswer<{ n: unknown }>) => void)[] = [];
  store.fetchDataFromApi = () => new Promise((resolve) => answers.push(resolve));
  const loads = [store.fetchAllData(), store.fetchAllData()];
  // This toast belongs to the newer load. The older answer must leave it standing, and only the
  // newer one dismisses it.
  toast.loading();
  answers[0]?.(numbers(1));
  await loads[0];
  expect([store.totalCount, store.refreshState]).toEqual([0, RefreshState.HeaderRefreshing]);
  expect(toast.current?.kind).toBe("loading");
  answers[1]?.(numbers(45));
  await loads[1];
  expect([store.totalCount, toast.current]).toEqual([45, null]);

  store.loadNextPage();
  // Sorting starts again at page 1 and makes the waiting reveal late. The list therefore holds 20
  // rows, 44 down to 25, and not 40.
  store.setSorting("n");
  await vi.advanceTimersByTimeAsync(500);
  expect(store.dataSource.map((row) => row.n)).toEqual(
    Array.from({ length: 20 }, (_, i) => 44 - i),
  );
  store.setSorting("n");
  expect([store.sortDirection, store.dataSource[0]?.n]).toEqual(["asc", 0]);
});

// The expected orders show the finer rules: a missing value stands between -0.5 and 3, signs
// without a number follow the numbers by their code, and capitals come before small letters.
it.each([
  ["percentages by their number", ["9%", "12.5%", "-3%"], ["-3%", "9%", "12.5%"]],
  [
    "dates by time",
    ["2024-05-10 09:30", "2024-05-09T23:00:00+08:00", "2023-12-31"],
    ["2023-12-31", "2024-05-09T23:00:00+08:00", "2024-05-10 09:30"],
  ],
  ["numbers, nothing first", [3, undefined, "10", -0.5], [-0.5, undefined, 3, "10"]],
  ["what has no number last", ["5%", "/", "3%", "-", "10%"], ["3%", "5%", "10%", "-", "/"]],
  ["texts by their code", ["b", "B", "", "a"], ["", "B", "a", "b"]],
])("sorts %s", (_, values, sorted) => {
  const inOrder = sortRows(
    values.map((n) => ({ n })),
    "n",
    "asc",
  );
  expect(inOrder.map((row) => row.n)).toEqual(sorted);
});

it("keeps the order of equal rows in both directions", () => {
  const rows = [1, 2, 1, 2].map((n, id) => ({ n, id }));
  expect(sortRows(rows, "n", "asc").map((row) => row.id)).toEqual([0, 2, 1, 3]);
  // Descending isn't the ascending result reversed, which would give 3, 1, 2, 0 and swap equal
  // rows.
  expect(sortRows(rows, "n", "desc").map((row) => row.id)).toEqual([1, 3, 0, 2]);
});

it("doesn't turn a failed first load into an empty list when a column is pressed", async () => {
  const store = storeOf(new Error("网络未连接"));
  await store.fetchAllData();
  store.setSorting("n");
  expect(store.refreshState).toBe(RefreshState.Failure);
});
