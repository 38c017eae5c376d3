/*
 * Holds the chosen tab and range of days for three pages of figures. The range lives here, above
 * the pages, so it survives a change of tab. Each page gets only the range and loads its own data
 * from it.
 */
import { type ComponentType, useState } from "react";
import { StyleSheet } from "react-native";
import { DateChooseMode, type Period, periodAt } from "@/component/calendar/period";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { Tabs } from "@/component/tab/Tabs";
import { theme } from "@/component/theme";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { DateRangeFilter } from "./DateRangeFilter";
import { DealInsightScreen } from "./DealInsightScreen";
import { FollowInsightScreen } from "./FollowInsightScreen";
import { PotentialInsightScreen } from "./PotentialInsightScreen";

enum EInsightTabType {
  POTENTIAL = "potential",
  FOLLOW = "follow",
  DEAL = "deal",
}

interface InsightTab {
  key: EInsightTabType;
  title: string;
  Page: ComponentType<{ dateRange: Period }>;
}

/**
 * The type promises at least one tab, so TABS[0] can't be undefined when it is used as the first
 * state.
 */
const TABS: readonly [InsightTab, ...InsightTab[]] = [
  { key: EInsightTabType.POTENTIAL, title: "商机洞察", Page: PotentialInsightScreen },
  { key: EInsightTabType.FOLLOW, title: "跟进洞察", Page: FollowInsightScreen },
  { key: EInsightTabType.DEAL, title: "成交洞察", Page: DealInsightScreen },
];

/** The user's opportunities, follow-ups and deals in one range of days. */
export function InsightScreen({ navigation }: ScreenProps<"InsightScreen">) {
  // The state is the whole tab, so its key and page can't get out of step. The key is also given
  // to the scroll view, which is thereby rebuilt for each tab and starts at the top.
  const [{ key, Page }, setTab] = useState(TABS[0]);
  // The pages reload when this object changes, not its dates: confirming the same days again loads
  // again, while an ordinary render doesn't.
  const [dateRange, setDateRange] = useState(() => periodAt(DateChooseMode.month, 0));
  return (
    <GradientContainer>
      <NavigationHeader
        navigation={navigation}
        backgroundColor="transparent"
        navigationLeftItem={null}
        navigationTitleItem={
          <Tabs
            spread
            showBottomLine
            tabItems={TABS}
            currentTab={key}
            onPressTab={setTab}
            style={styles.tabs}
          />
        }
      />
      <DateRangeFilter
        {...dateRange}
        onConfirm={(startDate, endDate) => setDateRange({ startDate, endDate })}
      />
      <ScrollView
        key={key}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={styles.cards}
      >
        <Page dateRange={dateRange} />
      </ScrollView>
    </GradientContainer>
  );
}

/**
 * The gap falls between the cards because the pages return fragments; a page wrapping its cards in
 * a view would lose it.
 */
const styles = StyleSheet.create({
  tabs: { alignSelf: "stretch" },
  cards: {
    padding: theme.space.m,
    paddingTop: theme.space.xs,
    paddingBottom: 60,
    gap: theme.space.m,
  },
});
