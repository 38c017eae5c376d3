/*
 * Checks both tab bars through their accessible roles, and the scroll and swipe arithmetic
 * directly with plain numbers. Component tests compare the text of selected tabs, so they depend
 * on `role` and `aria-selected` being set.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { Text } from "../Text";
import { Tabs } from "./Tabs";
import { TabsView } from "./TabsView";
import { barScroll, pageAfterSwipe } from "./tabLayout";

const tab = (name: string | RegExp) => screen.getByRole("tab", { name });
/**
 * Uses `queryAllByRole`, which gives an empty list when no tab is selected, where `getAllByRole`
 * would throw.
 */
const selected = () =>
  screen.queryAllByRole("tab", { selected: true }).map((one) => one.textContent);

it("keeps the user's choice until the screen names another tab", () => {
  const items = ["本日", "本周", "本月"].map((title) => ({ key: title, item: { title } }));
  const onTabItemClick = vi.fn();
  const bar = (activeItemIndex: number) => (
    <TabsView items={items} activeItemIndex={activeItemIndex} onTabItemClick={onTabItemClick}>
      <Text>只有一页</Text>
    </TabsView>
  );
  const { rerender } = render(bar(0));
  // One child for three items: the numbers differ, so no page is rendered.
  expect(screen.queryByText("只有一页")).toBeNull();
  fireEvent.click(tab("本月"));
  fireEvent.click(tab("本月"));
  expect(onTabItemClick.mock.calls).toEqual([
    [2, items[2]],
    [2, items[2]],
  ]);
  // Index 0 was already given before the presses, so it doesn't undo them.
  rerender(bar(0));
  expect(selected()).toEqual(["本月"]);
  rerender(bar(1));
  expect(selected()).toEqual(["本周"]);
  rerender(bar(-1));
  expect(selected()).toEqual([]);
  // Still the two presses: selections made by the parent are not reported.
  expect(onTabItemClick).toHaveBeenCalledTimes(2);
});

it("scrolls the next item into view, and for the last one to the end", () => {
  const spans = [0, 100, 200, 300].map((x) => ({ x, width: 100 }));
  const scroll = (active: number, barWidth = 250) => barScroll(spans, active, 400, barWidth);
  // The row exceeds the bar by 150. For item 1 the next one ends at 300, and 300 - 250 = 50; for
  // item 0 the result of -50 is raised to 0.
  expect([0, 1, 2, 3].map((active) => scroll(active))).toEqual([0, 50, 150, 150]);
  expect(scroll(3, 400)).toBeUndefined();
});

// Exactly 60 is enough and 59 isn't; at the first and last page a swipe outwards stays put.
it.each([
  [1, 60, 2],
  [1, -60, 0],
  [1, 59, 1],
  [0, -200, 0],
  [2, 200, 2],
])("a swipe on page %i by %i ends on page %i", (active, distance, page) => {
  expect(pageAfterSwipe(active, 3, distance, 60)).toBe(page);
});

it("shows a count only above 0 and reports every press", () => {
  const onPressTab = vi.fn();
  const tabItems = [
    { key: 1, title: "全部", count: 12 },
    { key: 2, title: "群聊", count: 0 },
    { key: 3, title: "同行" },
  ];
  render(<Tabs tabItems={tabItems} currentTab={1} onPressTab={onPressTab} />);
  expect(screen.getAllByRole("tab").map((one) => one.textContent)).toEqual([
    "全部 12",
    "群聊",
    "同行",
  ]);
  fireEvent.click(tab(/全部/));
  expect(onPressTab).toHaveBeenCalledWith(tabItems[0], 0);
  expect(selected()).toEqual(["全部 12"]);
});
