/*
 * Builds the statistics page as a single list: the period, scope and figure cards sit in the list
 * header, so they scroll with the customer rows. One page store supplies both halves, `stats` for
 * the header and `customers` for the rows. Loading starts from an effect, while pulling down and
 * reaching the end call the page store's own handlers.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useInsets } from "@/component/insets";
import { RefreshListView } from "@/component/list/RefreshListView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import type { StatsCustomer } from "./api";
import { CustomerCard } from "./CustomerCard";
import { WxStatsDimensionCard, WxStatsOverviewCard, WxStatsPeriodBar } from "./panels";
import { WxStatsPageStore } from "./WxStatsPageStore";
import { WxStatsScopeToggle } from "./WxStatsScopeToggle";
import type { WxStatsStore } from "./WxStatsStore";

/** Figures on the WeChat chats of a period. No title bar: the system's back action leaves. */
export const WxStatsScreen = observer(() => {
  const page = useOwned(() => new WxStatsPageStore());
  // `void` drops the promise, because React takes whatever an effect returns as its cleanup
  // function.
  useEffect(() => void page.open(), [page]);

  return (
    <View style={[styles.screen, { paddingTop: useInsets().top }]}>
      <View style={styles.page}>
        <RefreshListView
          data={page.customers.dataSource}
          keyExtractor={keyOf}
          renderItem={renderCustomer}
          refreshState={page.refreshState}
          onHeaderRefresh={page.handleRefresh}
          onFooterRefresh={page.handleLoadMore}
          retryAtEnd
          ListHeaderComponent={<Head store={page.stats} />}
          ListEmptyComponent={<Text style={styles.empty}>暂无数据</Text>}
          footerNoMoreDataText="没有更多了"
          footerTextStyle={styles.footer}
        />
      </View>
    </View>
  );
});

/**
 * Needs no observer of its own: it reads nothing from the store and just hands it to children that
 * observe it, so a changed figure redraws a card and not the whole header.
 */
const Head = ({ store }: { store: WxStatsStore }) => (
  <>
    <View style={styles.choices}>
      <WxStatsPeriodBar store={store} />
      <WxStatsScopeToggle store={store} />
    </View>
    <WxStatsOverviewCard store={store} />
    <WxStatsDimensionCard store={store} />
    <Text role="heading" style={styles.section}>
      客户列表
    </Text>
  </>
);

/**
 * `readCustomers` turns a missing id into "", which would give several rows the same key; such a
 * row takes its position instead, so the third one becomes "#2".
 */
const keyOf = ({ customerId }: StatsCustomer, index: number) => String(customerId) || `#${index}`;
const renderCustomer = ({ item }: { item: StatsCustomer }) => <CustomerCard customer={item} />;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.bgWhite },
  page: { flex: 1, backgroundColor: colors.bg },
  choices: { paddingVertical: theme.space.s, backgroundColor: colors.bgWhite },
  section: {
    marginTop: theme.space.l,
    marginHorizontal: theme.space.l,
    fontSize: theme.font.base,
    fontWeight: "700",
    color: colors.fontBase,
  },
  empty: {
    paddingVertical: 40,
    fontSize: theme.font.body,
    textAlign: "center",
    color: theme.color.textSecondary,
  },
  footer: { color: theme.color.textSecondary },
});
