import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { Tabs } from "@/component/tab/Tabs";
import { theme } from "@/component/theme";
import { NavigationService } from "@/core/navigation/NavigationService";
import { METRIC_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import type { MetricType } from "@/session/api/bff/metrics";
import type { DataDashboardStore } from "./DataDashboardStore";
import { MetricGrid } from "./MetricGrid";
import { buildDigitalAssetMetrics, buildServiceMetrics, withoutValues } from "./metricCards";

const GROUPS = [
  { key: "digitalAssets", title: "数字资产" },
  { key: "serviceData", title: "服务数据" },
] as const;

/** The metrics in two groups. Without a store it is the partner's sample: labels and no data. */
export const MetricBlock = observer(({ store }: { store?: DataDashboardStore }) => {
  const [group, setGroup] = useState<(typeof GROUPS)[number]["key"]>("digitalAssets");
  const metrics =
    group === "digitalAssets"
      ? buildDigitalAssetMetrics(store?.digitalAssets ?? null)
      : buildServiceMetrics(store?.serviceData ?? null);

  const openDetail = (metricType: MetricType) => {
    trackUse(UsageFeature.METRIC);
    const baseDate = store?.statDate;
    NavigationService.navigate(METRIC_DETAIL_SCREEN, { metricType, ...(baseDate && { baseDate }) });
  };

  return (
    <View style={styles.block}>
      <Tabs
        spread
        showBottomLine
        tabItems={GROUPS}
        currentTab={group}
        onPressTab={({ key }) => {
          if (key !== group) trackUse(UsageFeature.DATA_TAB);
          setGroup(key);
        }}
      />
      <Caption group={group} store={store} />
      <View style={styles.cards}>
        <MetricGrid
          metrics={!store || store.isUnavailable ? withoutValues(metrics) : metrics}
          onMetricPress={store && openDetail}
        />
      </View>
    </View>
  );
});

const Caption = observer(({ group, store }: { group: string; store?: DataDashboardStore }) => {
  if (store && group === "digitalAssets") return null;
  const text = store
    ? ["今日服务数据", store.statDate].filter(Boolean).join(" · ")
    : "当前测试账号暂无统计数据";
  return <Text style={styles.caption}>{text}</Text>;
});

const styles = StyleSheet.create({
  block: {
    marginHorizontal: theme.space.m,
    paddingTop: theme.space.xs,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  caption: {
    marginTop: theme.space.xs,
    fontSize: theme.font.caption,
    color: theme.color.textSecondary,
    textAlign: "center",
  },
  cards: { padding: theme.space.m },
});
