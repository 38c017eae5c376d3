/*
 * Shows the 商机 figures of one period: two cards of totals, the band of sellers below the standard,
 * a table by department and an analysis table. One useIndexTab call supplies both the totals and
 * the department rows, so a new dateItem refreshes them together. The analysis table receives the
 * dateItem itself and reports its chosen tab back. Each screen opened from here is given the same
 * dateItem, so it can start on the period shown.
 */
import { observer } from "mobx-react-lite";
import { useRef } from "react";
import { StyleSheet, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { ViewMore } from "@/component/card/ViewMore";
import { ScrollView } from "@/component/ScrollView";
import { NavigationService } from "@/core/navigation/NavigationService";
import { dailyStatApi } from "../dailyStatApi";
import { EUnReachType } from "../enums";
import { BusinessAnalysisTable } from "../groups/BusinessAnalysisTable";
import type { GroupTab } from "../groups/groupTabs";
import type { IDateTabItem } from "../period/dateOptions";
import { DataCardBox } from "./DataCardBox";
import { potentialIndex } from "./indices";
import { missedStandard } from "./presses";
import { StandView } from "./StandView";
import { tabStyles } from "./tabStyles";
import { UnitTable, useIndexTab } from "./UnitTable";

/** The tab 商机. */
export const PotentialView = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  const { totals, table } = useIndexTab(
    potentialIndex,
    dailyStatApi.fetchCoreIndexPotential,
    dateItem,
  );
  // Kept in a ref because the tab matters only when ViewMore is pressed: storing it needs no
  // render, and openAnalysis reads the latest value at that moment. Until onChangeTab has run,
  // activeTab is an empty object.
  const chosenGroup = useRef<Partial<GroupTab>>({});
  const openAnalysis = () =>
    NavigationService.navigate("BusinessAnalysisScreen", {
      activeTab: chosenGroup.current,
      dateItem,
    });

  // The band's press gives missedStandard no third argument, so filterData holds just unReachType
  // and the period travels in dateItem. A press on a row's unReachNum adds the created dates and
  // the unit.
  return (
    <View style={tabStyles.tab}>
      <View style={styles.outline}>
        <DataCardBox
          title="总商机"
          totalValue={totals.figure("potentialNum")}
          bottomData={[{ label: "人均", value: totals.figure("avgPotentialNum") }]}
          tabStyle={tabStyles.orange}
        />
        <DataCardBox
          title="自建商机"
          totalValue={totals.figure("selfPotentialNum")}
          bottomData={[{ label: "人均", value: totals.figure("avgSelfPotentialNum") }]}
        />
      </View>
      <StandView
        data={{ sellerNum: totals.figure("sellerNum"), unReachNum: totals.figure("unReachNum") }}
        onPress={() =>
          NavigationService.navigate(...missedStandard(EUnReachType.CREATED_POTENTIAL, dateItem))
        }
      />
      <ScrollView nestedScrollEnabled showsVerticalScrollIndicator={false}>
        <CardTitle title="部门商机" />
        <UnitTable {...table} inline resetSort />
        <CardBox style={tabStyles.nextSection}>
          <CardTitle title="商机分析">
            <ViewMore onPress={openAnalysis} />
          </CardTitle>
          <BusinessAnalysisTable
            pageFrom="home"
            dateItem={dateItem}
            onChangeTab={(tab) => {
              chosenGroup.current = tab;
            }}
          />
        </CardBox>
      </ScrollView>
    </View>
  );
});

const styles = StyleSheet.create({
  outline: { flexDirection: "row", borderWidth: 1, borderColor: "#FFBB80", borderRadius: 8 },
});
