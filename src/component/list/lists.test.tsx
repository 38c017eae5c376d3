/*
 * Checks how lists show their load state and when they ask for more, partly by drawing `List` and
 * partly by running single hooks with `renderHook`. The drawing tests pass in `refreshState` and
 * simulate clicks, touches, wheel turns and mouse pulls. The store tests hold loads open until the
 * test settles them, so that loads can overlap in a chosen order. `alert` is a mock, whereas
 * `toast` is the real one, read through `toast.current`.
 */
import { act, cleanup, fireEvent, render, renderHook, screen } from "@testing-library/react";
import { afterEach, expect, it, vi } from "vitest";
import { ListBaseStore, type PageAnswer, type PageRequest } from "@/core/list/ListBaseStore";
import { Paging } from "@/core/list/Paging";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { heldCall } from "@/testing/heldCall";
import { alert } from "../alert/AppAlert";
import { Text } from "../Text";
import { List } from "./List";
import type { Drags } from "./useDrags";
import { useDrawDistance } from "./useDrawDistance";
import { useFlatListRefresh } from "./useFlatListRefresh";
import { useNextPage } from "./useNextPage";
import { type RefreshableProps, useRefreshable } from "./useRefreshable";

vi.mock("../alert/AppAlert", () => ({ alert: vi.fn() }));

const { Idle, HeaderRefreshing, FooterRefreshing, NoMoreData, Failure, Waiting } = RefreshState;
afterEach(() => {
  cleanup();
  vi.mocked(alert).mockClear();
});

const drawList = (refreshState: RefreshState, data: string[], onFooterRefresh = vi.fn()) => {
  render(
    <List
      data={data}
      renderItem={({ item }) => <Text>{item}</Text>}
      refreshState={refreshState}
      onFooterRefresh={onFooterRefresh}
    />,
  );
  return onFooterRefresh;
};

// The last column names a text that must stay away. With `NoMoreData` and no rows, for example,
// the footer leaves out its text and the empty view speaks instead.
it.each([
  [FooterRefreshing, ["甲"], "加载中…", "已加载全部数据"],
  [FooterRefreshing, [], "加载中…", "暂无数据"],
  [NoMoreData, ["甲"], "已加载全部数据", "暂无数据"],
  [NoMoreData, [], "暂无数据", "已加载全部数据"],
  [Failure, [], "页面出错了！", "暂无数据"],
])("in state %i a list of %j says %s", (state, data, said, unsaid) => {
  drawList(state, data);
  expect(screen.getByText(said)).toBeTruthy();
  expect(screen.queryByText(unsaid)).toBeNull();
});

// `emptyView` reaches the caller's own text only in its default case, here `Idle`.
// `emptyInEveryState` returns it before the switch, so the rerender shows it in all four states.
it.each([
  [HeaderRefreshing, false],
  [Waiting, false],
  [Failure, false],
  [Idle, true],
])("in state %i a screen's own text for an empty list shows: %s", (refreshState, shows) => {
  const props = { refreshState, renderItem: null, ListEmptyComponent: <Text>暂无任务</Text> };
  const { rerender } = render(<List {...props} />);
  expect(screen.queryByText("暂无任务") !== null).toBe(shows);
  rerender(<List {...props} emptyInEveryState />);
  expect(screen.getByText("暂无任务")).toBeTruthy();
});

it("a failed list loads again when asked to", () => {
  const onFooterRefresh = drawList(Failure, []);
  fireEvent.click(screen.getByRole("button", { name: "点击重新加载" }));
  expect(onFooterRefresh).toHaveBeenCalledWith(FooterRefreshing);
});

it("refreshes unless a load runs, and loads more only in Idle and with rows", () => {
  const onHeaderRefresh = vi.fn();
  const onFooterRefresh = vi.fn();
  const look = { fontSize: 1, color: "", indicator: "" };
  // Mounts a fresh hook for each call, so no row count remembered from an earlier request can hold
  // back a later one.
  const use = (props: RefreshableProps, rows: number) =>
    renderHook(() => useRefreshable({ onHeaderRefresh, onFooterRefresh, ...props }, rows, look))
      .result.current;
  // Only `NoMoreData` and `Failure` let the refresh through, which makes the two calls expected
  // below. None of the four is `Idle`, so reaching the end asks for nothing.
  for (const refreshState of [HeaderRefreshing, FooterRefreshing, NoMoreData, Failure]) {
    use({ refreshState }, 5).onRefresh();
    use({ refreshState }, 5).onEndReached();
  }
  use({ refreshState: Idle, headFreshEnable: false }, 0).onRefresh();
  use({ refreshState: Idle }, 0).onEndReached();
  expect(onHeaderRefresh.mock.calls).toEqual([[HeaderRefreshing], [HeaderRefreshing]]);
  expect(onFooterRefresh).not.toHaveBeenCalled();
  use({ refreshState: Idle }, 1).onEndReached();
  expect(onFooterRefresh).toHaveBeenCalledTimes(1);
});

/** A list whose rows all fit: it always stands at its end. */
function drawDragged(props: RefreshableProps & Drags) {
  render(<List testID="list" data={["甲"]} renderItem={() => null} {...props} />);
  const list = screen.getByTestId("list");
  const changedTouches = [{ identifier: 1 }];
  return () => {
    fireEvent.touchStart(list, { changedTouches, touches: changedTouches });
    fireEvent.touchMove(list, { changedTouches, touches: changedTouches });
    fireEvent.touchMove(list, { changedTouches, touches: changedTouches });
    fireEvent.touchEnd(list, { changedTouches, touches: [] });
  };
}

it("refreshes on a pull only if the page around it is at its top", () => {
  const onHeaderRefresh = vi.fn();
  const { container } = render(
    <List
      data={["甲"]}
      renderItem={({ item }) => <Text>{item}</Text>}
      refreshState={Idle}
      onHeaderRefresh={onHeaderRefresh}
    />,
  );
  for (const [scrolled, refreshes] of [
    [50, 0],
    [0, 1],
  ]) {
    // Set on an ancestor of the list: `standsAt` climbs from the pressed element, so 50 here
    // discards the pull at its start.
    container.scrollTop = scrolled as number;
    fireEvent.mouseDown(screen.getByText("甲"), { clientY: 0 });
    // Without `buttons: 1`, `followPull` would take the button as released and end the pull.
    fireEvent.mouseMove(window, { clientY: 300, buttons: 1 });
    fireEvent.mouseUp(window);
    expect(onHeaderRefresh).toHaveBeenCalledTimes(refreshes as number);
  }
});

it("raises one drag start for a finger's movement and one for a turn of the mouse wheel", () => {
  const onScrollBeginDrag = vi.fn();
  drawDragged({ onScrollBeginDrag })();
  expect(onScrollBeginDrag).toHaveBeenCalledTimes(1);
  // The touch has ended, so the first turn begins a second drag; the next turn only postpones that
  // drag's end. Hence 1 + 1 = 2.
  fireEvent.wheel(screen.getByTestId("list"), { deltaY: 40 });
  fireEvent.wheel(screen.getByTestId("list"), { deltaY: 40 });
  expect(onScrollBeginDrag).toHaveBeenCalledTimes(2);
});

// The drag's start records the user's movement only if a retry is allowed, and its end then asks
// because the list stands at its end.
it.each([
  [true, 1],
  [false, 0],
])("with retryAtEnd %s a drag at the end asks for a failed page %i times", (retryAtEnd, times) => {
  const onFooterRefresh = vi.fn();
  drawDragged({ refreshState: Failure, retryAtEnd, onFooterRefresh })();
  expect(onFooterRefresh).toHaveBeenCalledTimes(times);
});

it("after a page without new rows, only a movement by the user asks for another", () => {
  const ask = vi.fn();
  const { result, rerender } = renderHook(
    ([refreshState, rows]: [RefreshState, number]) =>
      useNextPage({ refreshState, rows, isEmpty: false, retryAtEnd: false, ask }),
    { initialProps: [Idle, 20] },
  );
  const turnPage = (rows: number) => {
    rerender([FooterRefreshing, 20]);
    rerender([Idle, rows]);
    result.current.onEndReached();
    result.current.onAtEnd();
  };
  result.current.onEndReached();
  // The last request was made at 20 rows and 20 remain, so neither report of the end asks again.
  turnPage(20);
  expect(ask).toHaveBeenCalledTimes(1);
  result.current.onUserMove();
  result.current.onAtEnd();
  expect(ask).toHaveBeenCalledTimes(2);
  // 40 differs from the remembered 20, which clears it, so the end asks without a movement.
  turnPage(40);
  expect(ask).toHaveBeenCalledTimes(3);
});

it("loads more if the end was reached during a load, but not after a page without new rows", () => {
  const onFooterRefresh = vi.fn();
  const look = { fontSize: 1, color: "", indicator: "" };
  const { result, rerender } = renderHook(
    ([refreshState, rows]: [RefreshState, number]) =>
      useRefreshable({ refreshState, onFooterRefresh }, rows, look),
    { initialProps: [HeaderRefreshing, 3] as [RefreshState, number] },
  );
  // Too early to ask, so the hook remembers 3 as the row count of this end; becoming `Idle` with 3
  // rows then asks.
  result.current.onEndReached();
  rerender([Idle, 3]);
  expect(onFooterRefresh).toHaveBeenCalledTimes(1);
  rerender([FooterRefreshing, 3]);
  // Remembered again, but the last request was also made at 3 rows, so `Idle` brings no further
  // one.
  result.current.onEndReached();
  rerender([Idle, 3]);
  expect(onFooterRefresh).toHaveBeenCalledTimes(1);
});

/** A store whose loads end when the test says so. */
function heldStore() {
  const ends: { resolve: () => void; reject: (error: Error) => void }[] = [];
  const paging = new Paging();
  const load = () =>
    new Promise<void>((resolve, reject) => ends.push({ resolve, reject })).then(() =>
      paging.accept(),
    );
  return { ends, paging, isNoMoreData: true, reload: load, loadMore: load };
}

it("drives a list from its store: the newest load decides, and failures are reported once", async () => {
  const store = heldStore();
  const { result } = renderHook(() => useFlatListRefresh(store));
  expect([result.current[0], toast.current?.kind]).toEqual([HeaderRefreshing, "loading"]);

  let again: Promise<boolean> | undefined;
  // The braces keep the promise from `act`, which would otherwise wait for a load that ends only
  // further down.
  act(() => {
    again = result.current[1]();
  });
  // The second reload has made this one late, so its failure neither alerts nor removes the toast.
  await act(async () => store.ends[0]?.reject(new Error("第一次")));
  expect([result.current[0], toast.current?.kind]).toEqual([HeaderRefreshing, "loading"]);
  expect(alert).not.toHaveBeenCalled();
  await act(async () => store.ends[1]?.resolve());
  expect(await again).toBe(true);
  expect([result.current[0], toast.current]).toEqual([NoMoreData, null]);

  let next: Promise<boolean> | undefined;
  act(() => {
    next = result.current[2]();
  });
  expect(toast.current).toBeNull();
  await act(async () => store.ends[2]?.reject(new Error("网络异常")));
  expect(await next).toBe(false);
  expect(result.current[0]).toBe(Failure);
  expect(vi.mocked(alert).mock.calls).toEqual([["网络异常"]]);
});

it("follows loads started on the store itself, and retries the page that failed", async () => {
  const { call, answer, fail, requests } = heldCall<PageRequest, PageAnswer<{ id: number }>>();
  const store = new ListBaseStore<{ id: number }>();
  store.pageSize = 1;
  store.executeRequest = call;
  const { result } = renderHook(() => useFlatListRefresh(store, { quiet: true }));
  const states = [result.current[0]];
  // Records the state after each action. Actions that start a load use `void`, so that their step
  // doesn't wait for what a later step settles.
  const step = async (action: () => unknown) => {
    await act(async () => void (await action()));
    states.push(result.current[0]);
  };
  const page = (id: number) => answer({ code: 0, data: { rows: [{ id }], total: 2 } });

  // Started past the hook, so the test itself must catch the rejection, and the state comes from
  // the store: `Waiting`, not `HeaderRefreshing`.
  await step(() => void store.reload().catch(() => {}));
  await step(fail);
  // The first page has failed, so the footer handler reloads it rather than asking for the next.
  await step(() => void result.current[2]());
  await step(() => page(1));
  expect(states.splice(0)).toEqual([Waiting, Waiting, Failure, HeaderRefreshing, Idle]);

  await step(() => void result.current[2]());
  await step(fail);
  await step(() => void result.current[2]());
  await step(() => page(2));
  expect(states.splice(0)).toEqual([FooterRefreshing, Failure, FooterRefreshing, NoMoreData]);

  await step(() => void store.reload());
  await step(() => page(1));
  expect(states).toEqual([Waiting, Idle]);
  // A retry repeats the page number that failed: 1 and 2 are each asked for twice, then the reload
  // begins at 1.
  expect(requests.map(({ pageNo }) => pageNo)).toEqual([1, 1, 2, 2, 1]);
  expect(alert).not.toHaveBeenCalled();
});

it("given options, loads on mount only with autoLoad, and leaves no toast behind", () => {
  const store = heldStore();
  // An options object replaces the default as a whole, so `{}` has no `autoLoad`.
  renderHook(() => useFlatListRefresh(store, {})).unmount();
  expect(store.ends).toHaveLength(0);
  // Unmounts while the load is still open, so the toast can go only by the hook's cleanup.
  renderHook(() => useFlatListRefresh(store, { autoLoad: true })).unmount();
  expect([store.ends.length, toast.current]).toEqual([1, null]);
});

it("the first frame with rows renders only the visible ones", async () => {
  const { result, rerender } = renderHook((hasRows: boolean) => useDrawDistance(hasRows, 250), {
    initialProps: false,
  });
  // The second round shows that losing the rows resets the distance to 0 for the next filling.
  for (const _filled of ["at first", "again"]) {
    rerender(true);
    expect(result.current).toBe(0);
    await vi.waitFor(() => expect(result.current).toBe(250));
    rerender(false);
  }
});
