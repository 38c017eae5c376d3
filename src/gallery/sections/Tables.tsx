/*
 * Shows tables in two settings: panels and a failed table inside a scrolling page, and a long
 * table that fills the screen. Row figures are computed from the row number, so they look varied
 * yet are the same on each run. `Tables` covers expandable departments and the retry after a
 * failure. `LongTable` covers refreshing, paging and large row counts, with rows and refresh state
 * kept together.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { RefreshState } from "@/component/list/RefreshListView";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { Table } from "@/component/table/Table";
import type { Columns } from "@/component/table/types";
import { sleep } from "@/core/async/sleep";
import { toast } from "@/core/look/toast";
import { followTableHeader, potentialTableHeader } from "@/module/crm/statistics/columns";
import { Action, Example } from "../Example";

/**
 * Multiplies and takes the remainder to spread the figures: `potentialNum` is 37 for n = 1 and 24
 * for n = 2. The name doubles as the id, so names must be unique within a table.
 */
const unit = (name: string, n: number) => ({
  id: name,
  name,
  potentialNum: (n * 37) % 50,
  selfPotentialNum: (n * 11) % 20,
  followNum: (n * 53) % 90,
  deepFollowNum: (n * 7) % 30,
  commentFollowNum: n % 4,
  unReachNum: (n * 2) % 5,
  enablePressKeys: ["potentialNum", "unReachNum"],
});

/**
 * Numbering starts at 1, since 0 would make every figure of the first row zero. One name is much
 * longer than the others and tests how the name column handles it.
 */
const DEPARTMENTS = [
  "东门女装组",
  "童装组",
  "华南大区男装与运动服饰直营二部",
  "鞋帽组",
  "内衣组",
  "电商组",
].map((name, n) => ({ ...unit(name, n + 1), sellerNumStr: `${n + 3}人`, hasSubData: true }));

/**
 * Loads the rows below a department after a short wait. Their names begin with the department's
 * first two characters, as in "东门店员甲", which keeps the ids distinct as long as no two departments
 * start alike. The seeds 8 and 9 lie beyond those of the six departments.
 */
async function membersOf({ name }: { name: string }) {
  await sleep(300);
  return ["甲", "乙"].map((member, n) => unit(`${name.slice(0, 2)}店员${member}`, n + 8));
}

const tell = (row: { name: string }, key: string) => toast.show(`${row.name} ${key}`);

/** Tables inside a scrolling page. */
export function Tables() {
  // Starts as failed with no rows; a retry sets `NoMoreData` while the list stays empty, which
  // leads to the empty display.
  const [refreshState, setRefreshState] = useState(RefreshState.Failure);
  return (
    <>
      <View style={styles.cards}>
        <PerformanceTablePanel
          title="部门商机"
          tableHeader={potentialTableHeader}
          dataSource={DEPARTMENTS}
          onPressViewMore={() => toast.show("查看更多")}
          restProps={{ showExpand: true, onFetchSubData: membersOf, onPressBodyItem: tell }}
        />
        <PerformanceTablePanel
          title="部门跟进"
          tableHeader={followTableHeader}
          dataSource={DEPARTMENTS}
          maxLen={3}
          fixedLeftCount={1}
          restProps={{ onPressBodyItem: tell }}
        />
      </View>
      <Example title="加载失败，重试后为空">
        <Table
          inline
          headerData={followTableHeader}
          dataSource={[]}
          fixedLeftCount={1}
          refreshState={refreshState}
          onHeaderRefresh={() => setRefreshState(RefreshState.NoMoreData)}
        />
      </Example>
    </>
  );
}

/**
 * The first two columns are the fixed ones. `staff` skips exactly these two when it fills in
 * figures, so another leading column means changing the `slice` there and `fixedLeftCount` as
 * well.
 */
const COLUMNS: Columns = [
  { label: "序号", key: "indexNum", width: 50 },
  { label: "员工", key: "name" },
  ...Array.from({ length: 9 }, (_, n) => ({
    label: `${n + 1}月`,
    key: `month${n + 1}`,
    sort: true,
  })),
];

/**
 * Makes `count` rows starting at index `from`: `staff(25, 25)` has the ids 25 to 49 and the names
 * "员工 26" to "员工 50". A row depends only on its index, so loading it again gives the same figures.
 * For n = 1, `month1` is 7919 × 3 % 4999 = 3761.
 */
const staff = (count: number, from = 0) =>
  Array.from({ length: count }, (_, n) => from + n).map((n) => ({
    id: n,
    name: `员工 ${n + 1}`,
    enablePressKeys: ["month9"],
    ...Object.fromEntries(
      COLUMNS.slice(2).map(({ key }, at) => [key, (n * 7919 * (at + 3)) % 4999]),
    ),
  }));

const PAGE = 25;

/** A table that fills the screen: two pages, or 2,000 rows at once. `npm run bench` measures both. */
export function LongTable() {
  // Rows and state share one object, so a render can't combine new rows with an old state.
  const [{ rows, refreshState }, setList] = useState({
    rows: staff(PAGE),
    refreshState: RefreshState.Idle,
  });
  // Keeps the current rows on screen in the state the table asked for, then replaces them all. A
  // header refresh loads 25 rows and ends `Idle`, so more can follow; a footer refresh loads 50,
  // which exceeds `PAGE`, and ends with `NoMoreData`.
  const load = async (count: number, meanwhile: RefreshState) => {
    setList({ rows, refreshState: meanwhile });
    await sleep(300);
    const isAll = count > PAGE;
    setList({
      rows: staff(count),
      refreshState: isAll ? RefreshState.NoMoreData : RefreshState.Idle,
    });
  };
  // Appends from `rows.length`, which continues the ids without a gap or duplicate because they
  // always run from 0. The refresh state stays as it was.
  const addPage = () => setList({ rows: [...rows, ...staff(PAGE, rows.length)], refreshState });
  return (
    <>
      <View style={styles.actions}>
        {[50, 2000].map((count) => (
          <Action
            key={count}
            label={`${count} 行`}
            onPress={() => setList({ rows: staff(count), refreshState: RefreshState.NoMoreData })}
          />
        ))}
        <Action label="加一页" onPress={addPage} />
      </View>
      <Table
        headerData={COLUMNS}
        dataSource={rows}
        fixedLeftCount={2}
        refreshState={refreshState}
        onHeaderRefresh={(state) => load(PAGE, state)}
        onFooterRefresh={(state) => load(2 * PAGE, state)}
        onPressBodyItem={tell}
        onSort={() => {}}
      />
    </>
  );
}

const styles = StyleSheet.create({
  cards: { padding: 12, gap: 12 },
  actions: { flexDirection: "row", backgroundColor: "#fff" },
});
