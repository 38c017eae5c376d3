/*
 * Shows the daily dashboard: the type tabs, a picker for the time span and the panel of the
 * current tab. The tab, the period and the month are all state of DailyView, and the panels
 * receive the last two as arguments. Staff analysis follows the month and gets the month strip;
 * the other panels follow the period and get the date tabs. While the page has focus, a return to
 * the app replaces both spans with copies so that the panel loads again.
 */
import { useFocusEffect } from "@react-navigation/native";
import { type ReactNode, useCallback, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { CalendarMonthStrip } from "@/component/calendar/CalendarMonthStrip";
import { ScrollView } from "@/component/ScrollView";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import { onReturnToApp } from "@/session/returnToApp";
import { CoreIndexView } from "../coreIndex/CoreIndexView";
import { ETypeTabKeys } from "../enums";
import { MarketStateView } from "../markets/MarketStateView";
import { defaultTypeOption } from "../options";
import { DailyDateTabs } from "../period/DailyDateTabs";
import { defaultDateOption, type IDateTabItem } from "../period/dateOptions";
import { ProductSellView } from "../products/ProductSellView";
import { type Month, StaffAnalysisView } from "../staffAnalysis/StaffAnalysisView";
import { TypeTabs } from "./TypeTabs";

/**
 * Functions rather than elements, so only the current tab's panel is created. The Record type
 * demands an entry for every tab key, so a new key without a panel doesn't compile.
 */
const PANELS: Record<ETypeTabKeys, (dateItem: IDateTabItem, month: Month) => ReactNode> = {
  [ETypeTabKeys.CORE_INDEX]: (dateItem) => <CoreIndexView dateItem={dateItem} />,
  // This view gets its scrolling from here; the other panels are placed without a wrapper.
  [ETypeTabKeys.PRODUCT_SELL]: (dateItem) => (
    <ScrollView showsVerticalScrollIndicator={false}>
      <ProductSellView dateItem={dateItem} />
    </ScrollView>
  ),
  [ETypeTabKeys.MARKET_STATE]: (dateItem) => <MarketStateView dateItem={dateItem} />,
  [ETypeTabKeys.STAFF_ANALYSIS]: (_dateItem, month) => <StaffAnalysisView month={month} />,
};

/**
 * A function, so that the dates are worked out when the page mounts. A constant would keep the
 * month in which the module was loaded, even after that month has ended.
 */
const thisMonth = (): Month => ({
  startDate: dateUtils.monthStartDate(),
  endDate: dateUtils.monthEndDate(),
  offset: 0,
  page: 0,
});

/**
 * The page 日报 of the workbench; it needs a coloured background. The chosen period and month stay
 * when the tab changes; a panel and its rows don't.
 */
export function DailyView({ style }: { style?: StyleProp<ViewStyle> }) {
  // TypeTabs takes its first tab from the same function and doesn't report it, so both must start
  // from this default or the strip and the panel would disagree.
  const [type, setType] = useState(() => defaultTypeOption().key);
  const [dateItem, setDateItem] = useState<IDateTabItem>(defaultDateOption);
  const [month, setMonth] = useState(thisMonth);
  // The subscription lasts only while the page has focus, because the result of onReturnToApp is
  // handed back as the cleanup. The empty dependency list is sound since both setters work from
  // the state they are given and capture none.
  useFocusEffect(
    useCallback(
      () =>
        onReturnToApp(() => {
          // A new object of the same days reloads the panel.
          setDateItem((item) => ({ ...item }));
          // The month is copied as well, since the staff panel depends on it and not on the date
          // item.
          setMonth((shown) => ({ ...shown }));
        }),
      [],
    ),
  );
  return (
    <View style={[styles.dashboard, style]}>
      <TypeTabs onChangeTab={({ key }) => setType(key)} />
      <View style={styles.page}>
        {type === ETypeTabKeys.STAFF_ANALYSIS ? (
          <CalendarMonthStrip
            theme="transparent"
            page={month.page}
            currentOffset={month.offset}
            onDateSelect={(startDate, endDate, offset, page) =>
              setMonth({ startDate, endDate, offset, page })
            }
          />
        ) : (
          <DailyDateTabs dateTab={dateItem} onChange={setDateItem} />
        )}
        {PANELS[type](dateItem, month)}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  dashboard: { flex: 1 },
  page: {
    flex: 1,
    gap: theme.space.xs,
    paddingHorizontal: theme.space.m,
    paddingBottom: theme.space.m,
  },
});
