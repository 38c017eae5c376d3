/*
 * Renders the whole screen on a made-up request function, with navigation, gestures, usage
 * tracking and the virtual list mocked so that it runs without a phone. The first test counts
 * calls of contactLine to count row renders; the second checks what the partner edition shows.
 */
import { configure, fireEvent, render, screen } from "@testing-library/react";
import { type ReactNode, useEffect } from "react";
import { expect, it, vi } from "vitest";
import { contactLine } from "./contactLine";
import { type CustomerRow, customerRowKey } from "./customerRows";
import type { RequestCustomers } from "./customersList";
import { MyCustomersScreen } from "./MyCustomersScreen";

// With spy the real function still runs and its calls are counted. A plain automatic mock would
// return undefined, which the rows can't destructure.
vi.mock("./contactLine", { spy: true });
vi.mock("@/core/usage/usageTracker");
vi.mock("@react-navigation/native", async (real) => ({
  ...(await real<object>()),
  // There is no navigator to give focus, so the effect runs on mount and again when the function
  // changes.
  useFocusEffect: (effect: () => () => void) => useEffect(effect, [effect]),
}));
// The gesture library's build for Node.js asks for the phone's React Native.
vi.mock("react-native-gesture-handler", () => ({ GestureHandlerRootView: "div" }));
vi.mock("react-native-gesture-handler/Swipeable", () => ({
  default: (row: { children: ReactNode; renderRightActions(): ReactNode }) => (
    <>
      {row.children}
      {row.renderRightActions()}
    </>
  ),
}));
// Nothing has a size here, so the real list would render no rows.
vi.mock("@/component/list/RefreshListView", () => ({
  // Draws all rows at once and ignores the scroll and viewability handlers, so the test has to ask
  // for the next page by a click.
  RefreshListView: (list: { data: CustomerRow[]; renderItem(row: object): ReactNode }) =>
    list.data.map((item) => <div key={customerRowKey(item)}>{list.renderItem({ item })}</div>),
}));

// Forty rows are slow to draw here while other tests run.
vi.setConfig({ testTimeout: 30_000 });
// Two waits of 10 seconds fit into the 30 of a test, so a missing row fails with Testing Library's
// own message.
configure({ asyncUtilTimeout: 10_000 });

const samples: RequestCustomers = async ({ tab, filter, pageIndex }) => {
  // Page 2 gives the ids (2 - 1) * 20 + 1 = 21 to 40.
  const ids = Array.from({ length: 20 }, (_, n) => (pageIndex - 1) * 20 + n + 1);
  const list = ids.map((id) => ({ wxContactId: id, name: `好友${id}` }));
  const friends = tab === "wx" && filter === "unbound" ? { list, total: 60 } : { list: [] };
  return { code: 0, data: { ...friends, colleagueCount: 0, entityType: "group" } };
};

it("renders a contact once: neither a typed letter nor the next page re-renders it", async () => {
  render(<MyCustomersScreen requestCustomers={samples} />);
  await screen.findByText("好友20");
  fireEvent.change(screen.getByPlaceholderText(/搜索备注名/), { target: { value: "芳" } });
  fireEvent.click(screen.getByText("加载更多单聊"));
  await screen.findByText("好友40");
  // Twenty calls for each of the two pages; drawing the first page once more would make it 60.
  expect(contactLine).toHaveBeenCalledTimes(40);
});

it("the partner edition opens on unbound friends, marks no colleague and can log out", async () => {
  const logOut = vi.fn();
  render(<MyCustomersScreen requestCustomers={samples} onPartnerLogout={logOut} />);
  await screen.findByText("暂无同事");
  expect(screen.queryByText("标记同事")).toBeNull();
  fireEvent.click(screen.getByText("退出登录"));
  expect(logOut).toHaveBeenCalled();
});
