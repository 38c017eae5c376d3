/*
 * Renders the table and its panel into a simulated page, presses what a user would press, and
 * reads the result back by role and text. The tables are `inline` because the list library is
 * mocked as an empty module. The records are shared between the tests, and 甲 and 丙 have the same
 * id on purpose of no rule: rows must not be told apart by id alone.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { Pressable } from "react-native";
import { describe, expect, it, vi } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { heldCall } from "@/testing/heldCall";
import { PerformanceTablePanel } from "./PerformanceTablePanel";
import { Table } from "./Table";
import type { TableColumn } from "./types";

// This list needs a browser's layout: the end-to-end tests cover tables that fill a screen.
vi.mock("@shopify/flash-list", () => ({}));

/**
 * Builds a new array at each call, which a table takes for new columns; `COLUMNS` is for tests
 * where they must stay the same.
 */
const columns = (): TableColumn[] => [
  { label: "序号", key: "indexNum" },
  { label: "部门", key: "name" },
  { label: "商机", key: "n", sort: true, defaultSort: true, value: 0 },
  { label: "成交", key: "deals", sort: true },
];
const COLUMNS = columns();
/** Frozen, because a store's records must not be changed. */
const ROWS = Object.freeze(
  [
    { id: 1, name: "甲", n: 1, deals: 5, hasSubData: true },
    { id: 2, name: "乙", n: 3, deals: 5, enablePressKeys: ["n"] },
    { id: 1, name: "丙", n: 2, deals: 9 },
  ].map((row) => Object.freeze(row)),
);

/**
 * Skips the header row and takes two characters of each other row: its number and its name. This
 * works only with one-character names and fewer than ten rows.
 */
const shown = () =>
  screen
    .getAllByRole("row")
    .slice(1)
    .map((row) => row.textContent?.slice(0, 2))
    .join(" ");
const press = (name: RegExp) => fireEvent.click(screen.getByRole("button", { name }));

it("sorts a copy, keeps equal rows in the order shown, and reports each press", () => {
  const onSort = vi.fn();
  render(<Table inline showExpand headerData={COLUMNS} dataSource={ROWS} onSort={onSort} />);
  const orders = [shown()];
  for (const header of [/^商机/, /^商机/, /^商机/, /^成交/]) {
    press(header);
    orders.push(shown());
  }
  // The first entry is the source order, since without `resetSort` the default sort isn't applied
  // at the start. In the last one 丙 leads with 9 deals, and 乙 and 甲, both with 5, keep the order
  // of the previous sort rather than that of the source.
  expect(orders).toEqual([
    "1甲 2乙 3丙",
    "1乙 2丙 3甲",
    "1甲 2丙 3乙",
    "1乙 2丙 3甲",
    "1丙 2乙 3甲",
  ]);
  expect(onSort.mock.calls.join(" ")).toBe("n,desc n,asc n,desc deals,desc");
});

it("a panel sorts its first rows; new totals keep the user's order, new columns don't", () => {
  const own = columns();
  const panel = (header: TableColumn[]) => (
    <PerformanceTablePanel title="商机" tableHeader={header} dataSource={ROWS} maxLen={2} />
  );
  const { rerender } = render(panel(own));
  // The panel cuts to 甲 (1) and 乙 (3) before sorting, so 丙 with 2 doesn't appear between them.
  expect(shown()).toBe("1乙 2甲");
  press(/^商机/);
  // Changes the total inside the same column array, so the ascending order must survive the
  // re-render. The later call to `columns()` passes a new array and brings back the descending
  // default.
  Object.assign(own[2] ?? {}, { value: "4/6" });
  rerender(panel(own));
  expect(screen.getByRole("button", { name: "商机 4/6 升序" })).toBeTruthy();
  expect(shown()).toBe("1甲 2乙");
  rerender(panel(columns()));
  expect(shown()).toBe("1乙 2甲");
});

describe("unfolding", () => {
  function setUp() {
    const { requests: asked, call: fetch, answer, fail } = heldCall<object, object[]>();
    const table = (rows: readonly object[]) => (
      <Table inline showExpand headerData={COLUMNS} dataSource={rows} onFetchSubData={fetch} />
    );
    const { rerender } = render(table(ROWS));
    return {
      asked,
      give: (rows: readonly object[]) => rerender(table(rows)),
      toggle: () => fireEvent.click(screen.getByText("甲")),
      // `act` lets the state updates after the answer render before the test reads the rows, so
      // callers have to await it.
      answer: () => act(() => answer([{ name: "子" }])),
      fail: () => act(fail),
    };
  }

  it("fetches once for each unfolding, and only new records fold the row", async () => {
    const { asked, give, toggle, answer } = setUp();
    toggle();
    // This press comes while the row is loading and is ignored: it neither folds the row nor
    // fetches again.
    toggle();
    await answer();
    // A new array with the same records in the same order keeps the row unfolded.
    give([...ROWS]);
    expect(shown()).toBe("1甲 2子 3乙 4丙");
    toggle();
    expect(shown()).toBe("1甲 2乙 3丙");
    toggle();
    await answer();
    // Two unfoldings, two requests: the press that folded the row asked for nothing, and the
    // earlier answer wasn't reused.
    expect(asked).toHaveLength(2);
    give(ROWS.slice(0, 2));
    expect(shown()).toBe("1甲 2乙");
  });

  it("stays folded after a failure, and drops an answer from before a sort", async () => {
    const { toggle, answer, fail } = setUp();
    toggle();
    await fail();
    toggle();
    press(/^商机/);
    toggle();
    // Answers the unfolding begun before the sort, so no 子 appears; the next answer belongs to the
    // current one and adds it below 甲.
    await answer();
    expect(shown()).toBe("1乙 2丙 3甲");
    await answer();
    expect(shown()).toBe("1乙 2丙 3甲 4子");
  });
});

it("a press goes to the cell, else to the row, else to what is around the table", () => {
  const heard: string[] = [];
  render(
    <Pressable onPress={() => heard.push("card")}>
      <Table
        inline
        headerData={COLUMNS}
        dataSource={ROWS}
        onPressBodyItem={(row, key, index) => heard.push(`${row.name} ${key} ${index}`)}
        onFetchSubData={(row) => new Promise(() => heard.push(row.name))}
      />
    </Pressable>,
  );
  // 乙 lists `n` in `enablePressKeys`, so its 3 is a button, reported with the zero-based index 1.
  // 甲 has sub-data and the row takes the press. 丙 has neither, so the press reaches the card. The
  // exact list also shows that no press is heard twice.
  press(/^3$/);
  fireEvent.click(screen.getByText("甲"));
  fireEvent.click(screen.getByText("丙"));
  expect(heard).toEqual(["乙 n 1", "甲", "card"]);
});

// Only a failure without rows makes the total unknown; in the other states the column's own 0
// stands. While loading, the cell has no text, just the labelled spinner.
it.each([
  [undefined, "没有记录", "0"],
  [RefreshState.NoMoreData, "没有记录", "0"],
  [RefreshState.HeaderRefreshing, "", "0"],
  [RefreshState.Waiting, "", "0"],
  [RefreshState.Failure, "页面出错了！", "—"],
])("without rows, in the state %s, it reads %j and its total %s", (refreshState, text, total) => {
  render(
    <Table
      inline
      headerData={[{ label: "数量", key: "n", value: 0 }]}
      dataSource={[]}
      emptyDesc="没有记录"
      refreshState={refreshState}
    />,
  );
  expect(screen.getByRole("cell").textContent).toBe(text);
  expect(screen.getByRole("columnheader").textContent).toBe(`数量${total}`);
  expect(screen.queryByLabelText("加载中") !== null).toBe(text === "");
});
