import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { RefreshListView, RefreshState } from "@/component/list/RefreshListView";
import { SearchBar } from "@/component/search/SearchBar";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { MomentsAudienceItem } from "../contract";
import { ACCENT_TINT, look } from "../ui/look";
import { Loading, Notice } from "../ui/Notice";
import type { MomentsAudienceStore } from "./MomentsAudienceStore";
import { PhoneRow } from "./PhoneRow";

interface ListProps {
  store: MomentsAudienceStore;
  searchText: string;
}

/** The work phones, to be searched and picked. */
export const PhoneList = observer((props: ListProps & { onSearchText(text: string): void }) => {
  const { store, searchText } = props;
  return (
    <>
      <View style={styles.searchRow}>
        <SearchBar
          value={searchText}
          placeholder="搜索员工或门店"
          placeholderTextColor={theme.color.textHint}
          inputColor={theme.color.text}
          style={styles.search}
          onChangeText={props.onSearchText}
        />
        <Button
          text={store.selectingAll ? "取消全选" : "全选当前结果"}
          style={styles.selectAll}
          onPress={store.selectingAll ? store.cancelSelectAll : store.selectAllCurrentSearch}
        />
      </View>
      {store.selectingAll && (
        <View role="status" style={[look.center, styles.strip]}>
          <ActivityIndicator aria-hidden size="small" color={theme.color.accent} />
          <Text style={look.note}>正在加载当前搜索的全部工作机…</Text>
        </View>
      )}
      <Rows store={store} searchText={searchText} />
    </>
  );
});

const keyOf = ({ targetRef }: MomentsAudienceItem) => targetRef;

function refreshStateOf({ loading, nextCursor }: MomentsAudienceStore): RefreshState {
  if (loading) return RefreshState.FooterRefreshing;
  return nextCursor ? RefreshState.Idle : RefreshState.NoMoreData;
}

const Rows = observer(({ store, searchText }: ListProps) => {
  const renderRow = useCallback(
    ({ item }: { item: MomentsAudienceItem }) => <PhoneRow store={store} item={item} />,
    [store],
  );
  if (store.items.length > 0) {
    return (
      <RefreshListView
        data={store.items}
        keyExtractor={keyOf}
        renderItem={renderRow}
        refreshState={refreshStateOf(store)}
        onEndReachedThreshold={0.3}
        onFooterRefresh={store.loadMore}
        ListFooterComponent={store.loading ? <Loading /> : <View />}
      />
    );
  }
  if (store.loading) return <Loading />;
  if (store.errorMessage) {
    const retry = { label: "重新加载", onPress: () => store.search(searchText.trim()) };
    return <Notice text={store.errorMessage} retry={retry} />;
  }
  return <Notice text={searchText.trim() ? "没有匹配的工作机" : "没有可派发的工作机"} />;
});

const styles = StyleSheet.create({
  searchRow: { flexDirection: "row", alignItems: "center", paddingVertical: theme.space.s },
  search: { flex: 1, marginRight: 0, backgroundColor: theme.color.inset },
  selectAll: { width: 112 },
  strip: { height: 36, flexDirection: "row", gap: theme.space.s, backgroundColor: ACCENT_TINT },
});
