/*
 * Shows the performance of staff in a sortable table, narrowed by a period bar and a filter panel.
 * The route gives the first period and department, from which a store is made once; from then on
 * the store answers every change and supplies rows and columns. A press in the table is handed to
 * the store as well. The panel alone has state in the screen, a counter that serves as its key.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asId } from "@/core/reading/answer";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { rowsOrState } from "../../statistics/load/tableOfLoad";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { PeriodBar } from "../PeriodBar";
import { readPeriod } from "../period";
import { StaffPerformanceStore } from "./StaffPerformanceStore";
import { DEFAULT_CHOICES } from "./staffFilter";

/**
 * Department 0, as a number or a string, means no department here, so the store gets undefined for
 * it.
 */
const storeFor = ({ dateRange, depId }: GivenParams<"StaffPerformanceListScreen">) =>
  new StaffPerformanceStore(readPeriod(dateRange), String(depId) === "0" ? undefined : asId(depId));

export const StaffPerformanceList = observer(
  ({ navigation, route }: ScreenProps<"StaffPerformanceListScreen">) => {
    const store = useOwned(() => storeFor(route.params));
    // The store stays the same between renders, so this loads once; later loads come from the
    // period, the filter or a retry.
    useEffect(() => void store.load(), [store]);
    const panel = useRef<SlideFilterHandle>(null);
    // After "重置" the panel offers the staff of the user's own department. So each "确定" remounts
    // it, to offer the table's staff again.
    const [confirmations, setConfirmations] = useState(0);
    return (
      <ReportFrame
        navigation={navigation}
        title="员工业绩"
        onPressFilter={() => panel.current?.show()}
      >
        <SlideFilter
          key={confirmations}
          ref={panel}
          dataSource={store.filterItems}
          defaultCatchFilterData={DEFAULT_CHOICES}
          onValueChanged={(values, choices) => {
            // The new key discards the panel with its inner state, and the next one starts from
            // `store.filterItems` and the default choices.
            setConfirmations(confirmations + 1);
            // The values and choices were handed over as arguments, so the remount doesn't lose
            // them.
            void store.filter(values, choices);
          }}
        />
        <PeriodBar
          period={store.period}
          onChange={store.choosePeriod}
          onCustomRange={() => mdByEventType(EventList.viewStaffPerformance_customDate)}
        />
        <TableCard>
          <Table
            resetSort
            fixedLeftCount={2}
            headerHeight={60}
            headerData={store.columns}
            onPressBodyItem={store.openPerson}
            {...rowsOrState(store.answer, store.rows, store.load)}
          />
        </TableCard>
      </ReportFrame>
    );
  },
);
