/*
 * Shows two panels side by side in one scrolling page, each with its own store, so choosing a
 * bucket in one leaves the other as it is. Mounting and pulling load both stores together. 查看更多
 * opens the full table with the type and the bucket that the panel has at that moment.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useMemo, useState } from "react";
import { RefreshControl } from "@/component/list/RefreshControl";
import { ScrollView } from "@/component/ScrollView";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import { EStandardType } from "@/session/enums/staffReview";
import { cardLook } from "../cardLook";
import { StaffStatistics } from "./buckets";
import { openCell } from "./cellTargets";
import { getProcessedHeaders } from "./ExtraTag";
import { ProblemPanelStore } from "./UnreachedStore";
import { briefColumns, problemTypeTitle } from "./unreached";

/** A summary of who wrote no order and who found too few opportunities. */
export function ProblemView() {
  const orders = useOwned(() => new ProblemPanelStore(EStandardType.ORDER));
  const opportunities = useOwned(() => new ProblemPanelStore(EStandardType.BUSINESS));
  const [isRefreshing, setRefreshing] = useState(false);
  // Must stay the same function between renders: the effect below depends on it, and as it sets
  // state, a new one each time would load without end.
  const refresh = useCallback(async () => {
    setRefreshing(true);
    // The pull's spinner stays until the slower of the two has finished.
    await Promise.all([orders.load(), opportunities.load()]);
    setRefreshing(false);
  }, [orders, opportunities]);
  useEffect(() => void refresh(), [refresh]);

  return (
    <ScrollView refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}>
      <Panel store={orders} counterTitle="未开单" />
      <Panel store={opportunities} counterTitle="未达标" />
    </ScrollView>
  );
}

interface PanelProps {
  store: ProblemPanelStore;
  counterTitle: string;
}

/**
 * The observer is here and not on the view, which only passes the stores on. A change in one store
 * therefore redraws its own panel alone.
 */
const Panel = observer(({ store, counterTitle }: PanelProps) => {
  const { standardType, dayType } = store;
  const columns = useMemo(() => getProcessedHeaders(briefColumns(standardType)), [standardType]);
  return (
    <PerformanceTablePanel
      title={problemTypeTitle[standardType]}
      tableHeader={columns}
      dataSource={store.rows}
      style={cardLook.card}
      restProps={{
        refreshState: store.tableState,
        // Reloads this panel only, unlike a pull of the page.
        onFooterRefresh: () => store.load(),
        onPressBodyItem: openCell,
      }}
      onPressViewMore={() =>
        NavigationService.navigate("ProblemTableScreen", { standardType, dayType })
      }
    >
      <StaffStatistics
        title={counterTitle}
        data={store.buckets}
        activeType={dayType}
        onChangeType={(bucket) => store.chooseBucket(bucket)}
      />
    </PerformanceTablePanel>
  );
});
