/*
 * Shows the table and bar chart of the departments on one level, with a period bar, breadcrumbs
 * and a switch between two table modes. The route's parameters only seed a store, which then holds
 * the period, the trail and the mode. Each control calls a method of that store, and the observer
 * draws again when the observed values change. Period and trail lead to a new request, while the
 * mode merely rebuilds the columns from the answer already there.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet } from "react-native";
import { TallPage } from "@/component/TallPage";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asId, asRecord, asTextOrEmpty } from "@/core/reading/answer";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { EchartsView } from "../../statistics/chart/EchartsView";
import { rowsOrState } from "../../statistics/load/tableOfLoad";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { PeriodBar } from "../PeriodBar";
import { readPeriod } from "../period";
import { CustomDropDown } from "./CustomDropDown";
import { DepPerformanceStore } from "./DepPerformanceStore";
import { PerformanceBreadcrumbs } from "./PerformanceBreadcrumbs";

/**
 * The order matters: the index of a text is passed on as the `ETableType`, so 0 must stay the
 * targets and 1 the comparison.
 */
const MODES = ["按目标", "按同比"];

const readDepartment = asRecord({ label: asTextOrEmpty, value: asId });

function storeFor({ dateRange, depData }: GivenParams<"DepPerformanceListScreen">) {
  // A department without a readable id is dropped, and the trail then begins at all departments.
  const department = readDepartment(depData);
  return new DepPerformanceStore(
    readPeriod(dateRange),
    department.value === undefined ? undefined : department,
  );
}

/** The departments below one department, against their targets or against last year. */
export const DepPerformanceList = observer(
  ({ navigation, route }: ScreenProps<"DepPerformanceListScreen">) => {
    const store = useOwned(() => storeFor(route.params));
    useEffect(() => void store.load(), [store]);
    // The table is keyed by mode, so a switch mounts a new one and nothing such as its sorting is
    // carried from one set of columns to the other.
    return (
      <ReportFrame navigation={navigation} title="部门业绩">
        <PeriodBar
          period={store.period}
          onChange={store.choosePeriod}
          onCustomRange={(isAccepted) =>
            isAccepted && mdByEventType(EventList.viewDepPerformance_customDate)
          }
        />
        <TallPage leastHeight={560}>
          <TableCard>
            <PerformanceBreadcrumbs items={store.trail} onPress={store.climbTo} />
            <EchartsView option={store.chartOption} label="各部门业绩" style={styles.chart} />
            <CustomDropDown options={MODES} selected={store.mode} onSelect={store.chooseMode} />
            <Table
              key={store.mode}
              resetSort
              fixedLeftCount={1}
              headerData={store.columns}
              onPressBodyItem={store.openDepartment}
              {...rowsOrState(store.answer, store.rows, store.load)}
            />
          </TableCard>
        </TallPage>
      </ReportFrame>
    );
  },
);

const styles = StyleSheet.create({ chart: { height: 220 } });
