/*
 * Shows three counts for a chosen period under a row of period tabs. The card keeps no choice of
 * its own: a tab press reports its index to the parent, and new counts come back through the
 * props. Pressing the counts opens the statistics screen.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { TabsView } from "@/component/tab/TabsView";
import { theme } from "@/component/theme";
import { setCountFontSize } from "@/core/look/figures";
import { NavigationService } from "@/core/navigation/NavigationService";
import { NO_FIGURE } from "@/core/numbers/figure";
import type { PeriodCounts } from "../api";
import type { PeriodTab } from "./periodTabs";

/** Caption, field, and the most digits that are still shown large. */
const COUNTERS = [
  ["总商机", "allCount", 5],
  ["深度跟进", "deepFollowCount", 8],
  ["新客", "newCustomerCount", 8],
] as const;

interface StatisticsCardProps {
  /** Absent when they couldn't be loaded. */
  data: PeriodCounts | undefined;
  tabItems: PeriodTab[];
  /**
   * Receives the index that TabsView reports, not the key of the tab.
   */
  onChangeTab: (index: number) => void;
}

/**
 * One pressable spans all three counters. It navigates without parameters, so the chosen period
 * isn't passed along.
 */
export const StatisticsCard = ({ data, tabItems, onChangeTab }: StatisticsCardProps) => (
  <CardBox style={styles.card}>
    <TabsView
      items={tabItems}
      tabItemStyle={styles.tab}
      underlineStyle={styles.underline}
      onTabItemClick={onChangeTab}
    />
    <Pressable
      role="button"
      style={styles.counters}
      onPress={() => NavigationService.navigate("StatisticScreen")}
    >
      {COUNTERS.map(([caption, field, limit]) => {
        // The literal types from "as const" let the field index the data safely at compile time.
        // Absent data gives NO_FIGURE in all three places, while a count of 0 is shown as 0.
        const count = data?.[field] ?? NO_FIGURE;
        return (
          <View key={field} style={styles.counter}>
            <FigureText text={count} style={[styles.count, setCountFontSize(count, limit)]} />
            <Text style={styles.caption}>{caption}</Text>
          </View>
        );
      })}
    </Pressable>
  </CardBox>
);

/**
 * The fixed line height keeps the captions level when one count is shrunk by its digit limit and
 * its neighbours aren't.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 0, paddingVertical: 0, overflow: "hidden" },
  tab: { flexGrow: 1 },
  underline: { width: 24, borderRadius: 2 },
  counters: { paddingVertical: theme.space.xl, flexDirection: "row" },
  counter: { flex: 1, alignItems: "center", gap: theme.space.xs },
  count: { lineHeight: 30, fontWeight: "bold", color: theme.color.text, textAlign: "center" },
  caption: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
});
