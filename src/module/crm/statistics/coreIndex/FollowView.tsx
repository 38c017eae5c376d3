/*
 * Shows the follow-up tab: two cards of totals, the line of staff below the standard, and the
 * table by unit. One call to `useIndexTab` supplies both the totals and the table's props, so they
 * belong to the same period. As an observer, the component renders again when loaded values it has
 * read change.
 */
import { observer } from "mobx-react-lite";
import { View } from "react-native";
import { NavigationService } from "@/core/navigation/NavigationService";
import { dailyStatApi } from "../dailyStatApi";
import { EUnReachType } from "../enums";
import { createdIn, type IDateTabItem } from "../period/dateOptions";
import { DataCardBox } from "./DataCardBox";
import { followIndex } from "./indices";
import { missedStandard } from "./presses";
import { StandView } from "./StandView";
import { tabStyles } from "./tabStyles";
import { UnitTable, useIndexTab } from "./UnitTable";

/** The tab 跟进. */
export const FollowView = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  // The fetch function is handed over without its object, so it must not depend on `this`.
  const { totals, table } = useIndexTab(followIndex, dailyStatApi.fetchCoreIndexFollow, dateItem);
  // Holds the arguments for `navigate`, rebuilt on each render, so a press opens the list for the
  // period now shown.
  const missed = missedStandard(EUnReachType.DEEP_FOLLOW, dateItem, createdIn(dateItem));
  return (
    <View style={tabStyles.tab}>
      <View style={tabStyles.cards}>
        <DataCardBox
          title="跟进次数"
          totalValue={totals.figure("followNum")}
          bottomData={[{ label: "人均", value: totals.figure("avgFollowNum") }]}
          tabStyle={tabStyles.orange}
        />
        <DataCardBox
          title="深度跟进"
          totalValue={totals.figure("deepFollowNum")}
          bottomData={[{ label: "人均", value: totals.figure("avgDeepFollowNum") }]}
          tabStyle={tabStyles.red}
        />
      </View>
      <StandView
        data={{ sellerNum: totals.figure("sellerNum"), unReachNum: totals.figure("unReachNum") }}
        onPress={() => NavigationService.navigate(...missed)}
      />
      <UnitTable {...table} fixedLeftCount={1} />
    </View>
  );
});
