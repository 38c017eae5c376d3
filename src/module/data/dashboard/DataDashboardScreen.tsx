/*
 * Renders the dashboard tab as one list, with the metrics as its header and the inactive friends
 * as its rows. Gaining focus marks the tab as visited and reloads old figures, and so does a
 * return to the app while the tab has focus. From the first visit on, it also takes over values
 * that a metric's detail reports. The store holds the data and decides when to load; the sample
 * has no store, so its callbacks are undefined and its list is empty.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";
import { StatusBar } from "react-native";
import { useInsets, useTabBarRoom } from "@/component/insets";
import { RefreshListView } from "@/component/list/RefreshListView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { RefreshState } from "@/core/list/refreshState";
import { deviceInfo } from "@/core/platform/device";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import type { InactiveFriendItem } from "@/session/api/bff/metrics";
import { onReturnToApp } from "@/session/returnToApp";
import { onMetricUpdate } from "../metricUpdates";
import { DataDashboardStore } from "./DataDashboardStore";
import { InactiveCardFooter, InactiveCardHeader, InactiveFriendRow } from "./InactiveFriends";
import { MetricBlock } from "./MetricBlock";

interface DataDashboardScreenProps {
  /** The partner's sample: the same view without data, and nothing is loaded. */
  sampleOnly?: boolean;
}

/** The tab 数据: one list that begins with the metrics and ends with the inactive friends. */
export const DataDashboardScreen = observer(({ sampleOnly }: DataDashboardScreenProps) => {
  // The initialiser runs once, so a later change of `sampleOnly` neither creates nor removes a
  // store.
  const [store] = useState(() => (sampleOnly ? undefined : new DataDashboardStore()));
  /** The tab is rendered before its first visit, and does nothing until then. */
  const [isVisited, setIsVisited] = useState(false);

  useFocusEffect(
    useCallback(() => {
      // This comes before the check for a store, though without one the visit has no further
      // effect.
      setIsVisited(true);
      if (!store) return undefined;
      // `refreshIfStale` is also handed over by itself in the next line, so it has to work without
      // being called on the store.
      store.refreshIfStale();
      return onReturnToApp(store.refreshIfStale);
    }, [store]),
  );
  // A plain effect and not a focus effect: the subscription outlasts a blur, so a detail opened on
  // top can still report its value. The use is counted once for the first visit, not at each
  // focus.
  useEffect(() => {
    if (!store || !isVisited) return;
    trackUse(UsageFeature.INACTIVE_FRIENDS);
    return onMetricUpdate(({ metricType, baseDate, summary, refreshDashboard }) => {
      // The reported value goes into its card first, so it can show before the reload has an
      // answer.
      store.applyMetricSummary(metricType, baseDate, summary);
      if (refreshDashboard) store.refreshAfterDetail();
    });
  }, [store, isVisited]);

  // These defaults serve the sample, which looks like a loaded tab without friends.
  const friends = store?.inactiveFriends ?? [];
  const refreshState = store?.inactiveRefreshState ?? RefreshState.Idle;
  return (
    <GradientContainer>
      <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
      <RefreshListView
        data={friends}
        keyExtractor={keyOf}
        renderItem={renderFriend}
        refreshState={refreshState}
        headFreshEnable={store !== undefined}
        onHeaderRefresh={store?.refresh}
        onFooterRefresh={store?.loadMoreInactive}
        retryAtEnd
        contentContainerStyle={{
          paddingTop: useInsets().top + 8,
          paddingBottom: useTabBarRoom(),
        }}
        ListHeaderComponent={
          <>
            <MetricBlock store={store} />
            <InactiveCardHeader total={store?.inactiveTotal ?? 0} />
          </>
        }
        ListEmptyComponent={null}
        ListFooterComponent={
          <InactiveCardFooter
            refreshState={refreshState}
            isEmpty={friends.length === 0}
            isUnavailable={store?.isUnavailable === true}
            version={deviceInfo().appVersion}
          />
        }
      />
    </GradientContainer>
  );
});

/**
 * Kept outside the component, so the list gets the same two functions at each render.
 */
const keyOf = (friend: InactiveFriendItem) => String(friend.wxContactId);

const renderFriend = ({ item }: { item: InactiveFriendItem }) => <InactiveFriendRow item={item} />;
