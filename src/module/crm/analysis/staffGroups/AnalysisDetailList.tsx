/*
 * Shows one grouping of staff by department for a month. The params are read once into the store,
 * whose `given` part never changes and supplies the title and the starting place of the month
 * strip and picker. Later choices of month or department go to the store, which loads again.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { CalendarMonthStrip } from "@/component/calendar/CalendarMonthStrip";
import { SelectDepAndStaffView } from "@/component/filter/SelectDepAndStaffView";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { EStaffPerfStatType } from "../../statistics/enums";
import { rowsOrState } from "../../statistics/load/tableOfLoad";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { AnalysisDetailStore } from "./AnalysisDetailStore";
import { readDetailParams } from "./detailParams";

export const AnalysisDetailList = observer(
  ({ navigation, route }: ScreenProps<"StaffAnalysisDetailListScreen">) => {
    const store = useOwned(() => new AnalysisDetailStore(readDetailParams(route.params)));
    // Runs once per store; choosing a month or department loads through the store's own methods.
    useEffect(() => void store.load(), [store]);
    // `strip` and `department` are starting values only: the store doesn't write later choices
    // back to them.
    const { statType, strip, department } = store.given;
    return (
      <ReportFrame
        navigation={navigation}
        title={statType === EStaffPerfStatType.PERFORMANCE ? "业绩完成度统计" : "入职年份统计"}
      >
        <CalendarMonthStrip {...strip} onDateSelect={store.chooseMonth} />
        <TableCard>
          <SelectDepAndStaffView
            hideStaff
            defaultData={department}
            onChangeData={store.chooseDepartment}
          />
          <Table
            fixedLeftCount={1}
            headerData={store.columns}
            {...rowsOrState(store.answer, store.answer.value?.rows, store.load)}
          />
        </TableCard>
      </ReportFrame>
    );
  },
);
