/*
 * Renders the formal list against a local server and raises the app's events on it, to check that
 * each one changes the rows, the count on the tab or the batch mode.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { expect, test, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { EventBus, EventTypes } from "@/core/async/events";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { startLocalApp } from "@/testing/localApp";
import { FormalListScreen } from "./FormalListScreen";

// In this test nothing has a size, so the real list would render no rows.
vi.mock("@/component/list/RefreshListView", () => ({
  RefreshListView: (list: { data: { id: number }[]; renderItem(row: object): ReactNode }) =>
    list.data.map((item) => <div key={item.id}>{list.renderItem({ item })}</div>),
}));
// Each call of counted may wait up to ten seconds, and there are three of them.
vi.setConfig({ testTimeout: 30_000 });

test("events replace, star and remove a row, and end the batch with a reload", async () => {
  await startLocalApp();
  const params = { filterData: { formalUserIds: [40001, 40002] } };
  const props = { route: { params } } as unknown as ScreenProps<"FormalListScreen">;
  render(<FormalListScreen {...props} />, { wrapper: OverlayHost });
  const counted = (count: number) =>
    screen.findByRole("tab", { name: new RegExp(`全部\\s*${count}`) }, { timeout: 10_000 });
  const raise = (event: string, payload: object) => act(() => EventBus.emit(event, payload));
  await counted(2);

  // The id is text here and a number in the next event; both must find the same row.
  raise(EventTypes.FORMAL_LIST_REPLACE, { id: "40001", name: "改名的店" });
  raise(EventTypes.H5_UPDATE_FORMAL_INFO, { id: 40001, isCollected: true });
  expect(screen.getByRole("switch", { name: "星标 改名的店", checked: true })).toBeTruthy();
  raise(EventTypes.FORMAL_LIST_DELETE, { id: "40002" });
  await counted(1);

  fireEvent.click(screen.getByRole("button", { name: "批量选择" }));
  raise(EventTypes.REFRESH_FORMAL_LIST, { closeEdit: true });
  // The deletion was only local, so the reload brings the second customer back and the count
  // returns from 1 to 2.
  await counted(2);
  expect(screen.queryByText("全选")).toBeNull();
});
