/*
 * Shows one list at a time, chosen by tabs, to cover paging, a large plain list, sections, and the
 * empty and failed states. The paged list draws its rows from a store that makes up its pages
 * after a delay, and a hook turns that store into a refresh state and two callbacks. The other
 * lists get fixed data or none, so nothing in them loads.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { EmptyView } from "@/component/list/EmptyView";
import { List } from "@/component/list/List";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import { RefreshState } from "@/core/list/refreshState";

interface Row {
  id: number;
  name: string;
}

/**
 * Ids run on from `first`, so ranges that share a list must not overlap, since the ids become the
 * row keys.
 */
const rowsFrom = (first: number, count: number): Row[] =>
  Array.from({ length: count }, (_, at) => ({ id: first + at, name: `客户 ${first + at}` }));

/** A server with three pages. */
class PagedStore extends ListBaseStore<Row> {
  /**
   * `pageNo` counts from 1: page 2 with a size of 20 gives ids 21 to 40. The total is fixed at 60,
   * so there are three pages only when the size is 20. A page past the end would still be filled,
   * so the caller has to stop at the total.
   */
  override async executeRequest({ pageNo, pageSize }: PageRequest) {
    // The wait gives the loading states time to be seen.
    await new Promise((resolve) => setTimeout(resolve, 600));
    return { code: 0, data: { rows: rowsFrom((pageNo - 1) * pageSize + 1, pageSize), total: 60 } };
  }
}

const longList = rowsFrom(1, 10_000);
/**
 * Eight rows each: ids 1 to 8, 9 to 16 and 17 to 24, so keys stay unique across the sections.
 */
const sections = ["A", "B", "C"].map((title, at) => ({ title, data: rowsFrom(at * 8 + 1, 8) }));
const renderItem = ({ item }: { item: Row }) => (
  <View style={styles.row}>
    <Text style={styles.name}>{item.name}</Text>
  </View>
);
const keyOf = (row: Row) => String(row.id);

/**
 * Being an observer, it renders again when the `dataSource` it reads from the store changes.
 */
const PagedList = observer(() => {
  // The initialiser makes one store per mount; a store made in the render body would lose its
  // pages at each render.
  const [store] = useState(() => new PagedStore());
  const [refreshState, onHeaderRefresh, onFooterRefresh] = useFlatListRefresh(store);
  return (
    <RefreshListView
      data={store.dataSource}
      keyExtractor={keyOf}
      renderItem={renderItem}
      refreshState={refreshState}
      onHeaderRefresh={onHeaderRefresh}
      onFooterRefresh={onFooterRefresh}
    />
  );
});

/**
 * The keys are also the tab captions, shown in this order. The values are functions, so only the
 * chosen list is created.
 */
const kinds = {
  分页: () => <PagedList />,
  一万行: () => <RefreshListView data={longList} keyExtractor={keyOf} renderItem={renderItem} />,
  分组: () => (
    <List
      mode="SectionList"
      sections={sections}
      keyExtractor={keyOf}
      renderItem={renderItem}
      renderSectionHeader={({ section }) => <Text style={styles.section}>{section.title}</Text>}
      refreshState={RefreshState.NoMoreData}
    />
  ),
  // This one and the next are given no data and differ only in their refresh state.
  空: () => <List<Row> refreshState={RefreshState.Idle} renderItem={renderItem} />,
  失败: () => <List<Row> refreshState={RefreshState.Failure} renderItem={renderItem} />,
  重试: () => <EmptyView emptyViewType="ERROR" containReload onReloadHandler={() => {}} />,
};

export function Lists() {
  // The chosen kind is also the `key` of the box around the list, so switching tabs mounts a new
  // list. Without it, two kinds drawn by the same component, such as 空 and 失败, would share one
  // instance and its state. Coming back to 分页 therefore starts again with a new store.
  const [kind, setKind] = useState<keyof typeof kinds>("分页");
  return (
    <>
      <View style={styles.kinds} role="tablist">
        {(Object.keys(kinds) as (keyof typeof kinds)[]).map((one) => (
          <Pressable
            key={one}
            role="tab"
            aria-selected={one === kind}
            style={styles.kind}
            onPress={() => setKind(one)}
          >
            <Text style={{ color: one === kind ? theme.color.accent : theme.color.text }}>
              {one}
            </Text>
          </Pressable>
        ))}
      </View>
      <View key={kind} style={styles.list}>
        {kinds[kind]()}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  kinds: { flexDirection: "row", backgroundColor: theme.color.surface },
  kind: { flex: 1, height: theme.touch, alignItems: "center", justifyContent: "center" },
  list: { flex: 1 },
  row: {
    height: 56,
    paddingHorizontal: theme.space.l,
    justifyContent: "center",
    backgroundColor: theme.color.surface,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  name: { fontSize: theme.font.base, color: theme.color.text },
  section: { padding: theme.space.s, backgroundColor: theme.color.page },
});
