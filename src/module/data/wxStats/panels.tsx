/*
 * Draws the period bar and the two figure cards, all steered by the store they are given. A press
 * calls a store setter, which changes the choice and reloads; the observers then redraw from the
 * store and keep no state of their own. The cards read the `current…` getters, so after a change
 * they have no figures until the matching answer arrives.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import type { DimensionTab } from "./api";
import { CellGrid } from "./CellGrid";
import { Choices } from "./Choices";
import { DIMENSION_CELLS, OVERVIEW_CELLS } from "./cells";
import { look } from "./look";
import { DateType } from "./periods";
import type { WxStatsStore } from "./WxStatsStore";

interface PanelProps {
  store: WxStatsStore;
}

/**
 * A custom period isn't among them: a press on the bar passes just the type, and a custom period
 * needs dates as well.
 */
const PERIODS: [DateType, string][] = [
  [DateType.Today, "今日"],
  [DateType.Yesterday, "昨日"],
  [DateType.Last7Days, "近7天"],
  [DateType.Last30Days, "近30天"],
];

const TABS: [DimensionTab, string][] = [
  ["customer", "客户"],
  ["product", "货品"],
  ["order", "订单"],
];

export const WxStatsPeriodBar = observer(({ store }: PanelProps) => (
  <Choices items={PERIODS} chosen={store.dateType} onPress={(kind) => store.setDateRange(kind)} />
));

export const WxStatsOverviewCard = observer(({ store }: PanelProps) => (
  <View style={look.card}>
    <CellGrid rows={OVERVIEW_CELLS} figures={store.currentOverview} />
  </View>
));

/**
 * Rows and figures change together: the tab is part of the choice that `currentDimension` checks,
 * so the new tab's cells don't get the old tab's answer, whose missing fields would read as 0.
 */
export const WxStatsDimensionCard = observer(({ store }: PanelProps) => (
  <View style={[look.card, styles.tabbed]}>
    <View role="tablist" style={styles.tabs}>
      {TABS.map(([tab, title]) => {
        const isActive = tab === store.activeTab;
        return (
          <Pressable
            key={tab}
            role="tab"
            aria-selected={isActive}
            style={styles.tab}
            onPress={() => store.setActiveTab(tab)}
          >
            <Text style={[styles.title, isActive && styles.activeTitle]}>{title}</Text>
            {isActive && <View style={styles.underline} />}
          </Pressable>
        );
      })}
    </View>
    <CellGrid rows={DIMENSION_CELLS[store.activeTab]} figures={store.currentDimension} />
  </View>
));

/**
 * `tabbed` comes after `look.card` in the style list and so removes its top padding. The underline
 * is positioned absolutely and leaves the title in its place.
 */
const styles = StyleSheet.create({
  tabbed: { paddingTop: 0 },
  tabs: {
    flexDirection: "row",
    marginBottom: theme.space.s,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  tab: { flex: 1, height: theme.touch, alignItems: "center", justifyContent: "center" },
  title: { fontSize: 15, color: colors.fontLabel },
  activeTitle: { fontWeight: "700", color: colors.main },
  underline: {
    position: "absolute",
    bottom: 0,
    width: 32,
    height: 2,
    backgroundColor: colors.main,
  },
});
