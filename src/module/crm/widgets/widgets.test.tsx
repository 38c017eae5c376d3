/*
 * Renders the cards and widgets into a DOM and checks mostly their text, colours and roles. The
 * tables of cases compare the whole text content, which joins all the pieces without separators
 * and so fixes their order too. The last test works on a loaded store instead and records which
 * cards render again after a change.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { observer } from "mobx-react-lite";
import { Profiler } from "react";
import { afterEach, expect, test, vi } from "vitest";
import { asRecord } from "@/core/reading/answer";
import { startLocalApp } from "@/testing/localApp";
import { FormalCard } from "../formal/FormalCard";
import { FormalListStore } from "../formal/FormalListStore";
import { TAG_FIELDS } from "../list/rows";
import { ResultItem } from "../search/ResultItem";
import type { SearchRow } from "../search/SearchPageStore";
import { ReviewSheetStore } from "../waitService/ReviewSheetStore";
import { WaitingCard } from "../waitService/WaitingCard";
import { WaitServiceListStore } from "../waitService/WaitServiceListStore";
import { CardView } from "./CardView";
import { ScreenTabs } from "./ScreenTabs";
import { TagsView } from "./TagsView";

// Unmounts what a test rendered, so that the screen queries of the next one find only its own
// elements.
afterEach(cleanup);

// The first case has no grade and still expects the intention tag, as an opportunity always shows
// it. The second has four industries and expects three. The third switches to a customer, with its
// owner and no intention tag.
test.each([
  [{ name: "甲", industry: "" }, "business", "甲意向-创建人：-分配跟进：-上次跟进：-截止时间：-"],
  [
    {
      name: "乙",
      intention: 9,
      bizType: "批发",
      industry: "a,b,c,d",
      lastFollowDate: "2026-03-05 10:00:00",
    },
    "business",
    "乙意向 -批发abc创建人：-分配跟进：-上次跟进：26-03-05截止时间：-",
  ],
  [
    { name: "丙", belongStaffName: "林", assignInfo: { staffName: "陈", deadLine: "2026-04-01" } },
    "client",
    "丙归属人：林分配跟进：陈上次跟进：-截止时间：26-04-01",
  ],
] as const)("the card of %o", (item, cardType, text) => {
  expect(render(<CardView item={item} cardType={cardType} />).container.textContent).toBe(text);
});

// The grey #AAA is read back from the computed style as rgb(170, 170, 170), since AA is 170. Only
// the second line is among the active ones, hence false in the middle.
test("a product line that the customer doesn't use is grey", () => {
  const sysTypeNames = ["收银", "仓库", "会员"];
  render(<TagsView data={{ sysTypeNames, activeSysTypeNames: ["仓库"] }} />);
  const colours = sysTypeNames.map((name) => getComputedStyle(screen.getByText(name)));
  const isGrey = colours.map(({ backgroundColor }) => backgroundColor === "rgb(170, 170, 170)");
  expect(isGrey).toEqual([true, false, true]);
});

// The day counts sit on both sides of a limit: 30 is shown plainly, 31 with 失活 before it. The two
// cases on tab 4 differ only in canScanCode, which changes the button at the end.
test.each([
  ["3", { inactiveDays: 30 }, /^甲东门30天.*跟进人：-.*预约跟进时间：26-04-01新增跟进$/],
  ["4", {}, /^甲30天.*上次使用：-新增跟进$/],
  ["4", { canScanCode: true }, /上次使用：-扫码跟进$/],
  ["1", { inactiveDays: 31, serveContent: "已转行" }, /^甲失活31天.*复查内容：已转行输入复查内容$/],
])("the waiting card on the tab %s with %o", (tabState, fields, text) => {
  // The order of the spreads matters: the defaults of the tag fields come first, then the common
  // values, and last the fields of the case, which override both.
  const item = {
    ...asRecord(TAG_FIELDS)({}),
    ...{ id: 1, name: "甲", addressList: [{ detailAddress: "东门" }], nextServeDate: "2026-04-01" },
    ...fields,
  };
  const store = new WaitServiceListStore({ tabState });
  const card = <WaitingCard item={item} store={store} review={new ReviewSheetStore()} />;
  expect(render(card).container.textContent).toMatch(text);
});

// A known keyName puts its label before the value, an unknown one falls back to the name on both
// sides, and a row without a name shows its phone alone, even as a number.
test.each([
  [{ customerName: "甲", keyName: "mobile", mobile: "13900" }, "甲手机：13900"],
  [{ name: "乙", keyName: "other" }, "乙：乙"],
  [{ name: null, phone: 139 }, "139"],
])("the search result %o", (data, text) => {
  const row = <ResultItem data={data as SearchRow} searchValue="139" />;
  expect(render(row).container.textContent).toBe(text);
});

// The current tab is given as the text "0" while the key is the number 0, so the match depends on
// comparing both as strings.
test("tab keys compare as strings, a count of 0 shows, and a press on the current tab is reported", () => {
  const tabs = [
    { key: "", title: "全部", value: "" },
    { key: 0, title: "未完成", value: 0 },
  ];
  const onChangeTab = vi.fn();
  render(<ScreenTabs tabItems={tabs} currentTab="0" onChangeTab={onChangeTab} />);
  expect(screen.getByRole("tab", { selected: false }).textContent).toBe("全部");
  // The title and the count are separate elements, so the pattern allows for white space between
  // them in the accessible name.
  fireEvent.click(screen.getByRole("tab", { selected: true, name: /未完成\s*0/ }));
  expect(onChangeTab).toHaveBeenCalledWith(tabs[1]);
});

test("one tick or star re-renders one card", async () => {
  await startLocalApp();
  const store = new FormalListStore();
  await store.reload();
  store.toggleBatch();
  // A set counts a card once however many times it renders, and keeps the order of insertion, so
  // the expectation below also fixes that the ticked card comes before the starred one.
  const drawn = new Set<string>();
  // Being an observer of its own, a row can render without its neighbours. The Profiler reports
  // its id whenever something inside it renders.
  const Row = observer(({ item }: { item: FormalListStore["dataSource"][number] }) => (
    <Profiler id={String(item.id)} onRender={(id) => drawn.add(id)}>
      <FormalCard item={item} store={store} />
    </Profiler>
  ));
  const Rows = observer(() => store.dataSource.map((item) => <Row key={item.id} item={item} />));
  render(<Rows />);
  // The first render has put every card in the set; from here on only the changes count.
  drawn.clear();

  // Takes the ids of the first two rows, so the local data must hold at least two. The zeros only
  // satisfy the type for a shorter list.
  const [ticked = 0, starred = 0] = store.dataSource.map(({ id }) => id);
  act(() => store.toggleTick(ticked));
  // Awaited so that the updates made while the call is pending are rendered before the set is
  // compared.
  await act(() => store.toggleCollect(starred, false));
  expect([...drawn]).toEqual([String(ticked), String(starred)]);
});
