import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useMemo } from "react";
import { StyleSheet } from "react-native";
import { PageSheet } from "@/component/card/PageSheet";
import { NavigationHeader } from "@/component/Header";
import { EmptyView } from "@/component/list/EmptyView";
import { RefreshListView } from "@/component/list/RefreshListView";
import { RetryBlock } from "@/component/list/RetryBlock";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import type { MetricContribution, MetricType } from "@/session/api/bff/metrics";
import { METRICS } from "../metrics";
import { sendMetricUpdate } from "../metricUpdates";
import { ContributionRow } from "./ContributionRow";
import { MetricDetailStore } from "./MetricDetailStore";
import { SummaryHeader } from "./SummaryHeader";

type Props = ScreenProps<"MetricDetailScreen">;

/** The server refuses a metric that it doesn't know, and the screen then shows its failure. */
const readParams = ({ metricType, baseDate }: GivenParams<"MetricDetailScreen">) => ({
  metricType: metricType as MetricType,
  baseDate: typeof baseDate === "string" ? baseDate : undefined,
});

/** Explains one metric of the data tab and names the friends behind it. */
export const MetricDetailScreen = observer(({ navigation, route }: Props) => {
  const { metricType, baseDate } = readParams(route.params);
  const store = useMemo(() => new MetricDetailStore(metricType, baseDate), [metricType, baseDate]);

  const reload = useCallback(async () => {
    if (!(await store.refresh()).accepted || !store.summary) return;
    sendMetricUpdate({ metricType, baseDate: store.baseDate, summary: store.summary });
  }, [store, metricType]);

  useEffect(() => {
    reload();
    return () => store.invalidate();
  }, [store, reload]);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", () =>
        sendMetricUpdate({ metricType, baseDate: store.baseDate, refreshDashboard: true }),
      ),
    [navigation, store, metricType],
  );

  const renderRow = useCallback(
    ({ item }: { item: MetricContribution }) => (
      <ContributionRow metricType={metricType} row={item} />
    ),
    [metricType],
  );

  return (
    <GradientContainer>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={METRICS[metricType]?.title}
        backgroundColor="transparent"
      />
      <PageSheet>
        <RefreshListView
          data={store.rows}
          keyExtractor={keyOf}
          renderItem={renderRow}
          refreshState={store.refreshState}
          onHeaderRefresh={reload}
          onFooterRefresh={() => store.loadMore()}
          contentContainerStyle={styles.content}
          ListHeaderComponent={
            <SummaryHeader
              metricType={metricType}
              summary={store.summary}
              statDate={store.statDate}
              generatedAt={store.generatedAt}
              total={store.total}
            />
          }
          emptyInEveryState
          ListEmptyComponent={
            store.error ? <RetryBlock onPress={reload} /> : <EmptyView desc="暂无好友贡献数据" />
          }
        />
      </PageSheet>
    </GradientContainer>
  );
});

const keyOf = (row: MetricContribution) => row.wxContactId;

const styles = StyleSheet.create({
  content: { paddingBottom: theme.space.xl },
});
