/*
 * Shows the customer tab: a card with the deals, the table by unit and an analysis by product. The
 * first two share one load from `useIndexTab`, while the analysis loads its own rows, so either
 * can arrive or fail without the other. Both follow the same `dateItem`.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { View } from "react-native";
import { CardTitle } from "@/component/card/CardTitle";
import { ScrollView } from "@/component/ScrollView";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import { NavigationService } from "@/core/navigation/NavigationService";
import { getCustomerAnalysisHeader } from "../columns";
import { dailyStatApi } from "../dailyStatApi";
import { rowsOrState, useSteadyColumns } from "../load/tableOfLoad";
import { getDataRange, type IDateTabItem } from "../period/dateOptions";
import { DataCardBox } from "./DataCardBox";
import { formalIndex } from "./indices";
import { recommendationPress } from "./presses";
import { fetchRecommendations, type RecommendationRow } from "./recommendations";
import { tabStyles } from "./tabStyles";
import { UnitTable, useIndexTab } from "./UnitTable";

/** The tab 客户. */
export const FormalView = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  const { totals, table } = useIndexTab(formalIndex, dailyStatApi.fetchCoreIndexFormal, dateItem);
  // A missing or zero average leaves just the caption in the card's header. The two tables scroll
  // as one page, and `nestedScrollEnabled` lets it scroll inside another scroller on Android.
  return (
    <View style={tabStyles.tab}>
      <View style={tabStyles.cards}>
        <DataCardBox
          title="成交"
          totalValue={totals.figure("formalNum")}
          headerValue={`人均成交 ${totals.figure("avgFormalNum") || ""}`}
          tabStyle={tabStyles.orange}
        />
      </View>
      <ScrollView nestedScrollEnabled showsVerticalScrollIndicator={false}>
        <CardTitle title="客户统计" />
        <UnitTable {...table} inline />
        <CustomerAnalysis dateItem={dateItem} />
      </ScrollView>
    </View>
  );
});

const CustomerAnalysis = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  const products = useOwned(() => new LoadedValue<RecommendationRow[]>());
  // `void` drops the promise so that the function returns nothing: React would take a returned
  // value for the effect's cleanup. The period goes along with the request to mark what the rows
  // belong to.
  const reload = useCallback(
    () => void products.load(fetchRecommendations(getDataRange(dateItem)), dateItem),
    [products, dateItem],
  );
  // Runs on mount and whenever `dateItem` is a new object, since that gives a new `reload`.
  useEffect(reload, [reload]);
  // Before the first answer the sums are those of no rows, so the headings show 0. The list is new
  // on every render, hence `useSteadyColumns` below.
  const columns = getCustomerAnalysisHeader(products.value ?? []);
  return (
    <View style={tabStyles.nextSection}>
      <CardTitle title="客户分析" />
      <Table
        inline
        resetSort
        {...rowsOrState(products, products.value, reload)}
        headerData={useSteadyColumns(columns, dateItem)}
        onPressBodyItem={(row, key) =>
          NavigationService.navigate(...recommendationPress(row, key, dateItem))
        }
      />
    </View>
  );
});
