/*
 * Opens one customer's page from the route parameters and ties it to a store. The outer component
 * settles which customer is meant and tells the caller when the screen is left; CustomerPages
 * creates the store, starts the first load and reloads on the refresh event. Header, tabs and
 * pager all read that store, so a press on a tab and a page change in the pager end in the same
 * `selectTab`.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useMemo } from "react";
import { StyleSheet } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { EmptyView } from "@/component/list/EmptyView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { TabPager } from "@/component/tab/TabPager";
import { Tabs } from "@/component/tab/Tabs";
import { useAppEvent } from "@/component/useAppEvent";
import { useOwned } from "@/component/useOwned";
import { EventTypes } from "@/core/async/events";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asCallback, asId, type Id } from "@/core/reading/answer";
import { EPageType } from "@/session/enums/contacts";
import { ClientFollowListScreen } from "../../records/ClientFollowListScreen";
import { FormalDetailInfo } from "./FormalDetailInfo";
import { FormalDetailStore } from "./FormalDetailStore";
import { FormalHeaderInfo } from "./FormalHeaderInfo";

/**
 * Counts openings across all instances of the screen, so that no two openings share a key.
 */
let openings = 0;

export function FormalDetailScreen({ navigation, route }: ScreenProps<"FormalDetailScreen">) {
  // New parameters mean a new opening, even for the same customer: everything starts afresh.
  const { id, backHandler, opening } = useMemo(
    () => ({
      id: asId(route.params.clientId) || asId(route.params.id),
      backHandler: asCallback(route.params.backHandler),
      opening: ++openings,
    }),
    [route.params],
  );
  // `addListener` returns its own unsubscribe function, which the effect hands back as cleanup.
  // Without that, an old `backHandler` would still run after new parameters arrive.
  useEffect(
    () => navigation.addListener("beforeRemove", () => backHandler?.()),
    [navigation, backHandler],
  );
  // The key remounts CustomerPages for each opening, which gives it a new store. Without a usable
  // id no store is created and no request is sent.
  return (
    <GradientContainer>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem="客户详情"
        backgroundColor="transparent"
        titleItemTextStyle={styles.title}
      />
      {id ? <CustomerPages key={opening} id={id} /> : <EmptyView emptyViewType="ERROR" />}
    </GradientContainer>
  );
}

const CustomerPages = observer(function CustomerPages({ id }: { id: Id }) {
  const store = useOwned(() => new FormalDetailStore(id));
  // The first load is the one the user waits for, with toast and error message. The refresh event
  // below uses the silent `loadDetail` instead.
  useEffect(() => {
    void store.open();
  }, [store]);
  useAppEvent(EventTypes.REFRESH_FORMAL_DETAIL, store.loadDetail);

  const { detailData, tabItems, tabState } = store;
  // The pager's children must stand in the order of `tabItems`, because pages and tabs are matched
  // by index; an index without a tab keeps the current one. Retry is offered only while nothing
  // has been answered: a later reload that fails leaves the shown detail in place.
  return (
    <>
      <FormalHeaderInfo
        detail={detailData}
        isStarring={store.isStarring}
        onToggleCollect={store.toggleCollect}
      />
      <Tabs
        showBottomLine
        tabItems={tabItems}
        currentTab={tabState}
        onPressTab={({ key }) => store.selectTab(key)}
      />
      <TabPager
        animated
        swipeable={false}
        distanceToChangeTab={0}
        onSelect={(index) => store.selectTab(tabItems[index]?.key ?? tabState)}
        active={tabItems.findIndex(({ key }) => key === tabState)}
      >
        <FormalDetailInfo
          detail={detailData}
          onRetry={store.status === "failed" ? store.open : undefined}
        />
        <ClientFollowListScreen pageType={EPageType.FORMAL} formalUserId={id} />
      </TabPager>
    </>
  );
});

const styles = StyleSheet.create({ title: { fontSize: 17, fontWeight: "bold" } });
