/*
 * Renders the plan's tasks as one scrolling list whose header, empty state and footer follow the
 * store. The list asks for a refresh or the next page, the store does the reading, and the fields
 * it changes render the parts again. `Empty` and `Footer` are observers of their own, so each
 * follows the fields it reads. The scroll position goes the other way, into the shared
 * `screen.scroll.offset`.
 */
import type { ListRenderItemInfo } from "@shopify/flash-list";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { useTabBarRoom } from "@/component/insets";
import { RefreshListView, RefreshState } from "@/component/list/RefreshListView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../card/look";
import { PlanHeader } from "./PlanHeader";
import type { PlanScreenStore } from "./PlanScreenStore";
import { PlanTaskCard } from "./PlanTaskCard";
import { awaitsList, emptyText, isTodayDone } from "./planTexts";
import type { PlanItem } from "./protocol/planItem";
import type { TaskPlanStore } from "./TaskPlanStore";

const keyOf = (item: PlanItem) => item.planTaskRef;

/**
 * The plan has its own footer, so the state only controls when the list asks for more. If the end
 * is reached during a load, the list remembers that, and asks once the state is idle again.
 */
function pagingState(store: TaskPlanStore): RefreshState {
  // Comes before the check for data: a pull on a list without data must still count as a header
  // refresh, not as `Waiting`.
  if (store.refreshing) return RefreshState.HeaderRefreshing;
  if (!store.data) return RefreshState.Waiting;
  // `NoMoreData` can also mean "not now": with 40 of 45 tasks on show and a quiet read under way
  // it is returned although a page is left. After a failed page it holds scrolling back from
  // repeating the request, which is left to the footer's button.
  const mayAsk = store.hasMore && store.readsInFlight === 0 && !store.loadMoreError;
  return mayAsk ? RefreshState.Idle : RefreshState.NoMoreData;
}

export const PlanList = observer(({ screen }: { screen: PlanScreenStore }) => {
  const { store } = screen;
  // The offset lives in `screen` and outlasts this component, so a newly mounted list must set it
  // back to the top.
  useEffect(() => {
    screen.scroll.offset = 0;
  }, [screen]);
  const renderItem = useCallback(
    ({ item, index }: ListRenderItemInfo<PlanItem>) => (
      <PlanTaskCard item={item} index={index} screen={screen} />
    ),
    [screen],
  );
  const paddingBottom = useTabBarRoom();
  return (
    <RefreshListView
      liveList={[store.view, store.category, store.filter].join()}
      data={store.data?.items}
      keyExtractor={keyOf}
      renderItem={renderItem}
      refreshState={pagingState(store)}
      onHeaderRefresh={() => store.refreshByPull()}
      onFooterRefresh={() => store.loadMore()}
      onEndReachedThreshold={0.35}
      onScrollFunc={({ contentOffset }) => {
        screen.scroll.offset = contentOffset.y;
      }}
      contentContainerStyle={{ paddingBottom }}
      emptyInEveryState
      ListHeaderComponent={<PlanHeader screen={screen} />}
      ListEmptyComponent={<Empty store={store} onOther={screen.openOther} />}
      ListFooterComponent={<Footer store={store} />}
    />
  );
});

const Empty = observer(({ store, onOther }: { store: TaskPlanStore; onOther: () => void }) => (
  <View style={styles.empty}>
    {awaitsList(store) && (
      <ActivityIndicator
        testID="plan-list-loading"
        accessibilityLabel="加载中"
        color={theme.color.accent}
      />
    )}
    <Text style={[look.text, look.muted, styles.centred]}>{emptyText(store)}</Text>
    {isTodayDone(store) && (
      <Button
        testID="plan-empty-other-entry"
        text="查看其他任务"
        style={styles.link}
        onPress={onOther}
      />
    )}
    {store.error !== "" && (
      <Button text="重新加载" style={styles.link} onPress={() => store.refresh()} />
    )}
  </View>
));

/**
 * The retry passes `true` because a plain `loadMore` in `PlanLists` returns at once while
 * `loadMoreError` is set. The `!!` matters: a bare length of 0 would be rendered as a number
 * outside a `Text`, which React Native rejects.
 */
const Footer = observer(({ store }: { store: TaskPlanStore }) => (
  <View style={styles.footer}>
    {store.loadingMore ? (
      <>
        <ActivityIndicator aria-hidden color={theme.color.textSecondary} />
        <Text style={look.note}>加载中…</Text>
      </>
    ) : store.loadMoreError ? (
      <Button
        testID="plan-load-more-retry"
        text="加载失败，点击重试"
        style={styles.link}
        onPress={() => store.loadMore(true)}
      />
    ) : (
      !!store.data?.items.length && !store.hasMore && <Text style={look.note}>没有更多了</Text>
    )}
  </View>
));

const styles = StyleSheet.create({
  empty: { alignItems: "center", gap: theme.space.s, paddingHorizontal: 32, paddingTop: 88 },
  centred: { textAlign: "center" },
  link: { alignSelf: "center", paddingHorizontal: theme.space.l },
  footer: {
    height: theme.touch,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: theme.space.s,
  },
});
