/*
 * Shows the performance tab: the target, two cards of totals, a department table and a staff
 * panel. Three loads start together for one range, and each part renders from its own, so a slow
 * or failed one doesn't hold back the others. A change of period starts all three again. Presses
 * on rows lead to the department, staff list or personal screens.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { CardTitle } from "@/component/card/CardTitle";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import { staffPerformanceTableHeader } from "../columns";
import { rowsOrState } from "../load/tableOfLoad";
import { getDataRange, type IDateTabItem } from "../period/dateOptions";
import { DataCardBox } from "./DataCardBox";
import {
  type DepartmentRow,
  dateRangeOf,
  departmentPress,
  fetchDepartments,
  fetchStaff,
  fetchTotals,
  getProcessedHeaders,
  type PerformanceTotals,
  type StaffRow,
} from "./performanceRows";
import { tabStyles } from "./tabStyles";

/**
 * Built once when the module loads, so both tables receive the same lists on every render.
 */
const DEPARTMENT_COLUMNS = getProcessedHeaders();
const STAFF_COLUMNS = getProcessedHeaders(staffPerformanceTableHeader);
/**
 * Taken off its object when the module loads, so it must work without `this`, and replacing
 * `NavigationService.navigate` later has no effect here.
 */
const { navigate } = NavigationService;

/** The tab 业绩. */
export const PerformanceView = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  // `useOwned` ties each holder to this component, so two mounted tabs wouldn't share results.
  const totals = useOwned(() => new LoadedValue<PerformanceTotals>());
  const departments = useOwned(() => new LoadedValue<DepartmentRow[]>({ underToast: true }));
  const staff = useOwned(() => new LoadedValue<StaffRow[]>());
  // The range is worked out again on each reload, then given to every load both as the query and
  // as the mark of what the answer belongs to. Both tables get this function for trying again, so
  // a retry from either one reloads all three parts.
  const reload = useCallback(() => {
    const range = getDataRange(dateItem);
    void totals.load(fetchTotals(range), range);
    void departments.load(fetchDepartments(range), range);
    void staff.load(fetchStaff(range), range);
  }, [dateItem, totals, departments, staff]);
  useEffect(reload, [reload]);
  // The panel takes its rows as a prop of its own, so they are split from the remaining table
  // state, which goes in through `restProps`.
  const { dataSource: staffRows, ...staffState } = rowsOrState(staff, staff.value, reload);

  // Before the totals arrive, `totals.value` is undefined: the target's name stays empty, its
  // figure goes through `orUnknown`, and the cards leave out the completion rate.
  return (
    <View style={tabStyles.tab}>
      <View style={styles.target}>
        <Text style={styles.targetName}>{totals.value?.prefTargetName}</Text>
        <Text style={styles.targetFigure}>{totals.orUnknown(totals.value?.prefTargetStr)}</Text>
      </View>
      <View style={tabStyles.cards}>
        <DataCardBox
          title="发生"
          totalValue={totals.figure("proPerf")}
          headerValue={totals.value?.proPerfCompleteRate}
          tabStyle={tabStyles.orange}
        />
        <DataCardBox
          title="回款"
          totalValue={totals.figure("payPerf")}
          headerValue={totals.value?.payPerfCompleteRate}
          tabStyle={tabStyles.red}
        />
      </View>
      <ScrollView nestedScrollEnabled showsVerticalScrollIndicator={false}>
        <CardTitle title="部门业绩" />
        <Table
          inline
          {...rowsOrState(departments, departments.value, reload)}
          headerData={DEPARTMENT_COLUMNS}
          onPressBodyItem={(row) => navigate(...departmentPress(row, dateItem))}
        />
        <PerformanceTablePanel
          title="员工业绩"
          style={tabStyles.nextSection}
          tableHeader={STAFF_COLUMNS}
          dataSource={staffRows}
          onPressViewMore={() =>
            navigate("StaffPerformanceListScreen", { dateRange: dateRangeOf(dateItem) })
          }
          restProps={{
            ...staffState,
            // Passes on only the person, not the period, unlike the department press and the staff
            // list.
            onPressBodyItem: ({ staffId, staffName }) =>
              navigate("PersonalPerformanceScreen", { staffId, staffName }),
          }}
        />
      </ScrollView>
    </View>
  );
});

/**
 * The target's figure uses equal-width digits like the cards' totals, so it keeps its width when
 * digits change.
 */
const styles = StyleSheet.create({
  target: {
    height: 40,
    paddingHorizontal: 12,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderRadius: 8,
    backgroundColor: colors.bgF7,
  },
  targetName: { fontSize: 13, color: colors.fontLabel },
  targetFigure: {
    fontSize: 16,
    fontWeight: "700",
    fontVariant: ["tabular-nums"],
    color: colors.fontBase,
  },
});
