/*
 * Shows the approval list with its tabs, its filter panel and its cards, and owns the store behind
 * them for as long as it is mounted. A change of tab or filter is first written to the store and
 * then followed by a refresh, since the request is built from what the store holds. Decisions made
 * on the detail screen come back as an event that carries the request's id, and the list then
 * reloads without starting over.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useRef, useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { Icon } from "@/component/Icon";
import { RefreshListView, RefreshState } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Text } from "@/component/Text";
import { useAppEvent } from "@/component/useAppEvent";
import { EventBus, EventTypes } from "@/core/async/events";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { GivenParams } from "@/core/navigation/routeTable";
import { ScreenTabs } from "../../widgets/ScreenTabs";
import type { EApprovalTabState, EAuditBizType } from "../enums";
import { NotLoaded } from "../NotLoaded";
import { ApprovalCardView } from "./ApprovalCardView";
import { ApprovalListStore } from "./ApprovalListStore";
import type { FlowInstance } from "./flow";

interface ApprovalListViewProps {
  /**
   * Read once as well, when the store is made; if absent, the store lists transfers.
   */
  bizType?: EAuditBizType;
  /** Of the screen that shows the list; they are read once. */
  routeParams?: GivenParams<"AssetsManageScreen">;
  style?: StyleProp<ViewStyle>;
}

/** The requests that the user has started, has to decide on, or is concerned by. */
export const ApprovalListView = observer(
  ({ bizType, routeParams = {}, style }: ApprovalListViewProps) => {
    // The route's tab and filters are in place before the store is handed to useFlatListRefresh,
    // so they don't need a second load.
    const [store] = useState(() => {
      const made = new ApprovalListStore(bizType);
      made.startFrom(routeParams);
      return made;
    });
    const [refreshState, refresh, loadMore, reloadInPlace] = useFlatListRefresh(store);
    const filter = useRef<SlideFilterHandle>(null);

    // Without an id there is a new request, which stands at the top.
    useAppEvent(EventTypes.ASSET_AUDIT_LIST_REFRESH, (decidedId) =>
      decidedId === undefined ? refresh() : reloadInPlace(),
    );

    const changeTab = ({ key }: { key: EApprovalTabState }) => {
      // Pressing the current tab again neither reloads the list nor touches the filters.
      if (key === store.tabState) return;
      // Has to come before the refresh, which would otherwise ask the endpoint of the old tab.
      store.selectTab(key);
      void refresh();
    };
    // The id in the event makes the listener above choose reloadInPlace; without it the list would
    // be refreshed from the top. The store stays the same while mounted, so this function and
    // renderCard keep their identity and the list isn't given a new renderItem at each render.
    const open = useCallback(
      ({ id }: FlowInstance) =>
        NavigationService.navigate("ApprovalDetailScreen", {
          id,
          bizType: store.bizType,
          // By event, because the list may have been unmounted by then.
          submitCallback: () => EventBus.emit(EventTypes.ASSET_AUDIT_LIST_REFRESH, id),
        }),
      [store],
    );
    const renderCard = useCallback(
      ({ item }: { item: FlowInstance }) => (
        <ApprovalCardView data={item} bizType={store.bizType} onPress={open} />
      ),
      [store, open],
    );

    // NotLoaded replaces the list only if loading failed and there is no row to show. If there are
    // rows, they stay in view and the list gets the failure as its refreshState.
    return (
      <View style={[styles.filling, style]}>
        <SlideFilter
          ref={filter}
          dataSource={store.filterItems}
          onValueChanged={(values, raw) => {
            // Stored first, because the refresh reads the filters from the store.
            store.confirmFilter(values, raw);
            void refresh();
          }}
        />
        <View style={styles.bar}>
          <ScreenTabs
            tabItems={store.tabItems}
            currentTab={store.tabState}
            activeColor={colors.businessActive}
            tabStyle={styles.filling}
            onChangeTab={changeTab}
          />
          <Pressable role="button" style={styles.filter} onPress={() => filter.current?.show()}>
            <Text style={styles.filterText}>筛选</Text>
            <Icon name="filter" size={14} color={colors.fontLabel} />
          </Pressable>
        </View>
        {refreshState === RefreshState.Failure && store.dataSource.length === 0 ? (
          <NotLoaded hasFailed onRetry={refresh} />
        ) : (
          <RefreshListView
            liveList={String(store.tabState)}
            data={store.dataSource}
            keyExtractor={keyOf}
            renderItem={renderCard}
            refreshState={refreshState}
            onHeaderRefresh={refresh}
            onFooterRefresh={loadMore}
          />
        )}
      </View>
    );
  },
);

/**
 * Ids can be numbers, while the list wants text keys. Standing below the component is fine, since
 * it is read only at render, after the module has run.
 */
const keyOf = ({ id }: FlowInstance) => String(id);

const styles = StyleSheet.create({
  filling: { flex: 1 },
  bar: { flexDirection: "row", alignItems: "center", paddingVertical: 2 },
  filter: { height: 44, paddingHorizontal: 12, flexDirection: "row", alignItems: "center", gap: 4 },
  filterText: { fontSize: 13, color: colors.fontLabel },
});
