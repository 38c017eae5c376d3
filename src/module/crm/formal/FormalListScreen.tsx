/*
 * Shows the formal customers with filters, tabs, search and batch actions, and keeps them current
 * through app events. The store is built from the route's parameters, and useList supplies the
 * loading handlers for it. Events that carry enough data change single rows in the store, while
 * the others reload the list from the top or in place.
 */
import { StackActions } from "@react-navigation/routers";
import { observer } from "mobx-react-lite";
import { useCallback, useMemo } from "react";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useAppEvent } from "@/component/useAppEvent";
import { EventTypes } from "@/core/async/events";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asFlag, asId, asOptionalRecord, asRecord, maybe } from "@/core/reading/answer";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { CUSTOMER_FIELDS, type CustomerRow } from "../list/rows";
import { useList } from "../list/useList";
import { searchApiOpts } from "../search/searchKeys";
import { BatchButton, HeaderButton, ListPage } from "../widgets/ListPage";
import { ScreenTabs } from "../widgets/ScreenTabs";
import { TopFilterView } from "../widgets/TopFilterView";
import { FormalBatchBar } from "./FormalBatchBar";
import { FormalCard } from "./FormalCard";
import { FormalListStore } from "./FormalListStore";

/**
 * One reader for several events, each of which uses only some of the fields.
 */
const readEvent = asRecord({ id: asId, isCollected: asFlag, closeEdit: asFlag });
/**
 * Gives undefined for a payload that can't be read as a row, and the replacement is then skipped.
 */
const readRow = maybe(asOptionalRecord(CUSTOMER_FIELDS));

function openSearch(): void {
  mdByEventType(EventList.formalToSearch);
  NavigationService.navigate("SearchScreen", {
    placeholder: "名称、手机号、编号、档口、小票地址",
    searchApi: searchApiOpts.formal,
  });
}

export const FormalListScreen = observer(function FormalListScreen({
  navigation,
  route,
}: ScreenProps<"FormalListScreen">) {
  // New route parameters make a new store, so its tab, filter and selection start over.
  const store = useMemo(() => new FormalListStore(route.params), [route.params]);
  const { list, refreshFromTop, reloadInPlace, onChangeTab, setFilter } = useList(store);
  const renderItem = useCallback(
    ({ item }: { item: CustomerRow }) => <FormalCard item={item} store={store} />,
    [store],
  );

  useAppEvent(EventTypes.REFRESH_FORMAL_LIST, (payload) => {
    // Without closeEdit the list is refreshed and batch mode is left as it is.
    if (readEvent(payload).closeEdit) store.leaveBatch();
    refreshFromTop();
  });
  useAppEvent(EventTypes.FORMAL_LIST_DELETE, (payload) => store.delete(readEvent(payload).id));
  useAppEvent(EventTypes.FORMAL_LIST_REPLACE, (payload) => {
    const row = readRow(payload);
    if (row) store.replaceOne(row);
  });
  useAppEvent(EventTypes.BUSINESS_EMPLOYEE_FOLLOW_DELETE, (payload) => {
    const { id } = readEvent(payload);
    // The screen closes only if the store reports that it dropped this id; otherwise the event
    // concerns a list other than this one.
    if (id === undefined || !store.dropFollowed(id)) return;
    // Pops this screen, even from under the follow-up page.
    navigation.dispatch((stack) => ({
      ...StackActions.pop(),
      source: route.key,
      target: stack.key,
    }));
  });
  useAppEvent(EventTypes.H5_UPDATE_FORMAL_INFO, (payload) => {
    const { id, isCollected } = readEvent(payload);
    if (id !== undefined) store.showStar(id, isCollected);
    // A customer who lost the star no longer belongs on this tab, and one who gained it may be
    // missing, so the rows are loaded again without losing the place. On other tabs showing the
    // star is enough.
    if (store.isCollectedTab) void reloadInPlace();
  });

  const batch = <BatchButton isBatch={store.isBatch} onPress={() => store.toggleBatch()} />;
  // Left out of the header for the resignation list, which offers only batch mode.
  const search = <HeaderButton label="搜索" icon="search" onPress={openSearch} />;
  return (
    <ListPage
      title="正式客户"
      navigation={navigation}
      buttons={store.isResignation ? [batch] : [batch, search]}
    >
      <TopFilterView
        store={store}
        hideSmart={store.isReceivedTab}
        setFilter={setFilter}
        onSortChanged={refreshFromTop}
      />
      <ScreenTabs tabItems={store.tabItems} currentTab={store.tabState} onChangeTab={onChangeTab} />
      <RefreshListView
        {...list}
        liveList={String(store.tabState)}
        data={store.dataSource}
        renderItem={renderItem}
      />
      <FormalBatchBar store={store} />
    </ListPage>
  );
});
