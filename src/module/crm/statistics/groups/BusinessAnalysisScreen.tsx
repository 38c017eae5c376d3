/*
 * Shows the opportunity analysis for a period, with date tabs above a table that share one date
 * item. The route's parameters set the period and the tab at first; after that the user's choice
 * of period holds until the route brings another date item.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { theme } from "@/component/theme";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { DailyDateTabs } from "../period/DailyDateTabs";
import { asDateItem, defaultDateOption } from "../period/dateOptions";
import { BusinessAnalysisTable } from "./BusinessAnalysisTable";
import { asGroupTab } from "./groupTabs";

/**
 * A parameter from which no date item can be read, such as a missing one, gives the default
 * period.
 */
const startingItem = (given: unknown) => asDateItem(given) ?? defaultDateOption();

export function BusinessAnalysisScreen({
  navigation,
  route: { params },
}: ScreenProps<"BusinessAnalysisScreen">) {
  const [given, setGiven] = useState(params.dateItem);
  const [dateItem, setDateItem] = useState(() => startingItem(given));
  // Resetting during render makes React start over before it renders the children, so the table
  // never loads the outdated period. The comparison is by reference: a new object for the same
  // days also resets the choice. Without setGiven the condition would stay true and the render
  // would loop.
  if (params.dateItem !== given) {
    setGiven(params.dateItem);
    setDateItem(startingItem(params.dateItem));
  }
  return (
    <View style={styles.screen}>
      <NavigationHeader navigation={navigation} navigationTitleItem="商机分析" />
      <DailyDateTabs theme="light" dateTab={dateItem} onChange={setDateItem} style={styles.dates} />
      <BusinessAnalysisTable dateItem={dateItem} defaultActiveTab={asGroupTab(params.activeTab)} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.surface },
  dates: { paddingHorizontal: theme.space.l },
});
