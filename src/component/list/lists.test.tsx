import { act, cleanup, fireEvent, render, renderHook, screen } from "@testing-library/react";
import type { NativeScrollEvent, NativeSyntheticEvent } from "react-native";
import { afterEach, expect, it, vi } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/toast";
import { alert } from "../alert/AppAlert";
import { Text } from "../Text";
import { List } from "./List";
import { useFlatListRefresh } from "./useFlatListRefresh";
import { type RefreshableProps, useRefreshable } from "./useRefreshable";

vi.mock("../alert/AppAlert", () => ({ alert: vi.fn() }));

const { Idle, HeaderRefreshing, FooterRefreshing, NoMoreData, Failure } = RefreshState;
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

it("a failed list loads again when asked to", () => {
  const onFooterRefresh = drawList(Failure, []);
  fireEvent.click(screen.getByRole("button", { name: "点击重新加载" }));
  expect(onFooterRefresh).toHaveBeenCalledWith(FooterRefreshing);
});

it("pulls unless a load runs, and loads on only from Idle and with rows", () => {
  const onHeaderRefresh = vi.fn();
  const onFooterRefresh = vi.fn();
  const look = { fontSize: 1, color: "", indicator: "" };
  const use = (props: RefreshableProps, rows: number) =>
    renderHook(() => useRefreshable({ onHeaderRefresh, onFooterRefresh, ...props }, rows, look))
      .result.current;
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

it("asks for a failed page again at a pull that ends at the list's end, where that is offered", () => {
  const look = { fontSize: 1, color: "", indicator: "" };
  const at = (offset: number) => ({
    nativeEvent: {
      contentOffset: { x: 0, y: offset },
      contentSize: { width: 390, height: 1000 },
      layoutMeasurement: { width: 390, height: 800 },
    } as NativeScrollEvent,
  });
  const asks = (props: RefreshableProps, offset: number) => {
    const onFooterRefresh = vi.fn();
    const { result } = renderHook(() => useRefreshable({ ...props, onFooterRefresh }, 5, look));
    result.current.onScrollEndDrag(at(offset) as NativeSyntheticEvent<NativeScrollEvent>);
    return onFooterRefresh.mock.calls.length;
  };
  expect(asks({ refreshState: Failure, retryAtEnd: true }, 200)).toBe(1);
  expect(asks({ refreshState: Failure, retryAtEnd: true }, 150)).toBe(0);
  expect(asks({ refreshState: Idle, retryAtEnd: true }, 200)).toBe(0);
  expect(asks({ refreshState: Failure }, 200)).toBe(0);
});

it("loads on when the end was reached during a load, but doesn't repeat a page that failed", () => {
  const onFooterRefresh = vi.fn();
  const look = { fontSize: 1, color: "", indicator: "" };
  const { result, rerender } = renderHook(
    ([refreshState, rows]: [RefreshState, number]) =>
      useRefreshable({ refreshState, onFooterRefresh }, rows, look),
    { initialProps: [HeaderRefreshing, 3] as [RefreshState, number] },
  );
  result.current.onEndReached();
  rerender([Idle, 3]);
  expect(onFooterRefresh).toHaveBeenCalledTimes(1);
  rerender([FooterRefreshing, 3]);
  result.current.onEndReached();
  rerender([Idle, 3]);
  expect(onFooterRefresh).toHaveBeenCalledTimes(1);
});

/** A store whose loads end when the test says so. */
function heldStore() {
  const ends: { resolve: () => void; reject: (error: Error) => void }[] = [];
  const load = () => new Promise<void>((resolve, reject) => ends.push({ resolve, reject }));
  return { ends, isNoMoreData: true, reload: load, loadMore: load };
}

it("drives a list from its store: the newest load decides, and failures are told once", async () => {
  const store = heldStore();
  const { result } = renderHook(() => useFlatListRefresh(store));
  expect([result.current[0], toast.current?.kind]).toEqual([HeaderRefreshing, "loading"]);

  let again: Promise<boolean> | undefined;
  act(() => {
    again = result.current[1]();
  });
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

it("loads nothing by itself with options that don't ask for it, and leaves no toast behind", () => {
  const store = heldStore();
  renderHook(() => useFlatListRefresh(store, {})).unmount();
  expect(store.ends).toHaveLength(0);
  renderHook(() => useFlatListRefresh(store, { autoLoad: true })).unmount();
  expect([store.ends.length, toast.current]).toEqual([1, null]);
});
