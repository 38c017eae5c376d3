/*
 * Draws the customers tab around one CustomersTabStore made by the screen. The tabs, the search
 * field, the sort toggle and the rows are separate MobX observers that get nothing but this store,
 * so a change re-renders the parts that read it and not the whole screen. Input goes back through
 * the store's methods. The sections form one flat list, whose rows come from the store and are
 * drawn by CustomerRowView.
 */
import { useFocusEffect } from "@react-navigation/native";
import type { FlashListRef } from "@shopify/flash-list";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useMemo, useRef } from "react";
import { Pressable, StatusBar, StyleSheet } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { useInsets, useTabBarRoom } from "@/component/insets";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useDrawDistance } from "@/component/list/useDrawDistance";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { Tabs } from "@/component/tab/Tabs";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { LightSearchBar, ListSheet, SortToggle } from "../list/ListSheet";
import { CustomerRowView } from "./CustomerRowView";
import { CustomersTabStore } from "./CustomersTabStore";
import { type CustomerRow, customerRowKey, customerRowType } from "./customerRows";
import type { RequestCustomers } from "./customersList";

/** Only the partner edition sets these. */
export interface MyCustomersScreenProps {
  requestCustomers?: RequestCustomers | undefined;
  /**
   * Whether it is set also decides if the log-out button is shown.
   */
  onPartnerLogout?: (() => void) | undefined;
}

type TabProps = { tab: CustomersTabStore };

/** The tab 客户: the WeChat contacts of this phone, bound and unbound. */
export function MyCustomersScreen({ requestCustomers, onPartnerLogout }: MyCustomersScreenProps) {
  const tab = useOwned(() => new CustomersTabStore(requestCustomers));
  // useFocusEffect runs its effect again whenever it gets a new function, so without useCallback a
  // mere re-render of the screen would count as another focus.
  useFocusEffect(useCallback(() => tab.focus(), [tab]));
  // useInsets is called inside this JSX, so an early return placed above it would change the order
  // of hooks between renders.
  return (
    <GestureHandlerRootView style={styles.fill}>
      <GradientContainer style={{ paddingTop: useInsets().top }}>
        <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
        <BindingTabs tab={tab} />
        <ContactSearch tab={tab} />
        <ListSheet
          toolbar={
            <>
              <ContactSort tab={tab} />
              {onPartnerLogout && (
                <Pressable role="button" style={reach(13, 8)} onPress={onPartnerLogout}>
                  <Text style={styles.logout}>退出登录</Text>
                </Pressable>
              )}
            </>
          }
        >
          <ContactRows tab={tab} />
        </ListSheet>
      </GradientContainer>
    </GestureHandlerRootView>
  );
}

const BindingTabs = observer(({ tab }: TabProps) => {
  const { boundCount, unboundCount } = tab.sections.friends;
  // The const assertion keeps each key a literal type instead of string, for the key that goes on
  // to switchTab.
  const items = [
    { key: "bound", title: "微信好友", count: boundCount },
    { key: "unbound", title: "未绑定好友", count: unboundCount },
  ] as const;
  return (
    <Tabs
      spread
      showBottomLine
      style={styles.tabs}
      tabItems={items}
      currentTab={tab.sections.tab}
      onPressTab={({ key }) => tab.switchTab(key)}
    />
  );
});

/**
 * The field shows the text being typed, which counts for the query only once search has applied
 * it. One submit can also end the editing, so search has to bear being called twice for the same
 * text.
 */
const ContactSearch = observer(({ tab }: TabProps) => (
  <LightSearchBar
    placeholder="搜索备注名 / 昵称 / 微信号"
    value={tab.sections.friends.searchKeyword}
    onChangeText={(text) => tab.type(text)}
    onSubmit={() => tab.search()}
    onEndEditing={() => tab.search()}
  />
));

/**
 * Each text names the order in use, not the one a press leads to.
 */
const SORTS = { lastContactDesc: "联系时间从近→远", lastContactAsc: "联系时间从远→近" };

const ContactSort = observer(({ tab }: TabProps) => (
  <SortToggle text={SORTS[tab.sections.friends.sort]} onPress={() => tab.toggleSort()} />
));

/**
 * A contact row is 66 high, so it counts as in view once about 13 points of it show.
 */
const VIEWABILITY = { itemVisiblePercentThreshold: 20 };

/** Rows are rendered this far outside the view: the list's default on a phone. */
const AHEAD = 250;

const ContactRows = observer(({ tab }: TabProps) => {
  const { sections } = tab;
  const list = useRef<FlashListRef<CustomerRow>>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new query starts at the top
  useEffect(() => {
    // The effect depends on the query key alone, so new rows for the same query, such as a further
    // page, don't move the list. It also runs on mount, where the ref may still be empty.
    list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [sections.friends.currentQueryKey]);
  const drawDistance = useDrawDistance(sections.friends.listData.length > 0, AHEAD);

  // A new renderItem makes the list draw its rows afresh. The handlers therefore keep their
  // identity for as long as the tab store stays the same.
  const handlers = useMemo(
    () => ({
      renderItem: ({ item }: { item: CustomerRow }) => <CustomerRowView row={item} tab={tab} />,
      onHeaderRefresh: () => tab.refreshAll(),
      onFooterRefresh: () => tab.sections.loadAtEnd(),
      onScrollBeginDrag: () => tab.closeSwipe(),
      // An entry without an item becomes an empty array and drops out: the items a, undefined, b
      // arrive as a, b.
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: { item?: CustomerRow }[] }) =>
        tab.sections.showViewable(viewableItems.flatMap(({ item }) => item ?? [])),
    }),
    [tab],
  );
  // FlashList reuses the view of a row that scrolled away for another row of the same type, so
  // getItemType keeps a header's view from being turned into a contact. The keys have to be unique
  // across all sections, as they share this one list.
  return (
    <RefreshListView
      {...handlers}
      listRef={list}
      data={sections.rows}
      drawDistance={drawDistance}
      keyExtractor={customerRowKey}
      getItemType={customerRowType}
      refreshState={sections.refreshState}
      viewabilityConfig={VIEWABILITY}
      contentContainerStyle={{ paddingBottom: useTabBarRoom() }}
    />
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1 },
  tabs: { marginVertical: theme.space.s },
  logout: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.accent },
});
