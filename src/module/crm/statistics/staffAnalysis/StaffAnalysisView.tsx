/*
 * Puts together the staff analysis card for one month. Two StaffGroupsStore instances, one per way
 * of grouping the staff, load the month and feed a GroupsTable each; the opportunity panels load
 * their own data. Roles decide which blocks are rendered. A table unfolds departments through its
 * store, and a press on a row opens the detail list with the same month and columns.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import type { Period } from "@/component/calendar/period";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { ScrollView } from "@/component/ScrollView";
import { Table } from "@/component/table/Table";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import { isManager, isOperator, isStaff } from "@/session/roles";
import { getAnalysisHeaderData } from "../columns";
import { EPageType, EPerfType, EStaffPerfStatType } from "../enums";
import { rowsOrState, useSteadyColumns } from "../load/tableOfLoad";
import { COMPLETION_RULES, ExplainedTitle } from "./Definitions";
import { OperationPotentialAnalysis } from "./OperationPotentialAnalysis";
import { StaffGroupsStore } from "./StaffGroupsStore";

/** A month and its position on the month strip. */
export interface Month extends Period {
  offset: number;
  page: number;
}

/**
 * The effect compares by identity: a month object built anew on each render would start a load
 * each time, so the caller has to keep the same object while the month stays the same.
 */
function useStaffGroups(statType: EStaffPerfStatType, month: Month) {
  const store = useOwned(() => new StaffGroupsStore(statType));
  useEffect(() => void store.loadMonth(month), [store, month]);
  return store;
}

/** The card 员工分析, with the blocks of the user's role. */
export function StaffAnalysisView({ month }: { month: Month }) {
  // Both hooks stand before the role checks, since hooks may not be called conditionally. The two
  // stores therefore load whatever the user's role is.
  const byCompletion = useStaffGroups(EStaffPerfStatType.PERFORMANCE, month);
  const byYear = useStaffGroups(EStaffPerfStatType.YEAR_OF_EMPLOYMENT, month);
  // A manager gets all four blocks, an operator the operators' panel and a member of staff the
  // sellers' panel. A panel without rows renders nothing, so a block can be missing even when the
  // role allows it.
  return (
    <CardBox style={styles.card}>
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.blocks}>
        {isManager() && (
          <>
            <View>
              <ExplainedTitle label="业绩完成度统计" title="规则说明" lines={COMPLETION_RULES} />
              <GroupsTable store={byCompletion} month={month} />
            </View>
            <View>
              <CardTitle title="入职年份统计" />
              <GroupsTable store={byYear} month={month} />
            </View>
          </>
        )}
        {(isManager() || isOperator()) && (
          <OperationPotentialAnalysis
            month={month}
            type={EPageType.OPERATION}
            tipsLabelTxt="运营商机分析"
          />
        )}
        {(isManager() || isStaff()) && (
          <OperationPotentialAnalysis
            month={month}
            type={EPageType.SALES}
            tipsLabelTxt="销售商机分析"
          />
        )}
      </ScrollView>
    </CardBox>
  );
}

/**
 * The store is read inside this observer and not in StaffAnalysisView, which is not one; without
 * the wrapper, a finished load would not render the table again.
 */
const GroupsTable = observer(({ store, month }: { store: StaffGroupsStore; month: Month }) => {
  // The columns depend on the groups in the answer, so before the first one they are built from an
  // empty list. The press below passes the same columns on, and the detail list receives what the
  // user sees here.
  const headerData = useSteadyColumns(getAnalysisHeaderData(store.value?.groups ?? []), month);
  return (
    <Table
      inline
      showExpand
      fixedLeftCount={1}
      headerData={headerData}
      {...rowsOrState(store, store.value?.rows, () => store.loadMonth(month))}
      onFetchSubData={(row) => store.subDepartments(month, row)}
      onPressBodyItem={({ depId, depName }) =>
        NavigationService.navigate("StaffAnalysisDetailListScreen", {
          statType: store.statType,
          filterData: { depId, depName },
          perfType: EPerfType.HAPPEN,
          dateItem: month,
          headerData,
        })
      }
    />
  );
});

const styles = StyleSheet.create({
  card: { flex: 1, paddingTop: theme.space.xs },
  blocks: { paddingTop: theme.space.s, gap: theme.space.l },
});
