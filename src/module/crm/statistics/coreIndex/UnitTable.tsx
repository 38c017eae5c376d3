/*
 * Connects a core index to a table of departments and staff. The hook loads the data and returns,
 * as `table`, the props that UnitTable needs, so a tab can spread them whole. UnitTable then takes
 * its columns and presses from the index, and its rows or loading state from the units.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { Table, type TableProps } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import { dataOf } from "@/core/reading/success";
import { rowsOrState, useSteadyColumns } from "../load/tableOfLoad";
import { UnfoldingRows } from "../load/UnfoldingRows";
import { getDataRange, type IDateTabItem } from "../period/dateOptions";
import { type CoreIndex, fetchUnitRows, type UnitRow } from "./indices";

/** Loads a tab's totals and its departments, at first and for every date item. */
export function useIndexTab<Totals>(
  index: CoreIndex,
  fetchTotals: (filter: object) => Promise<{ data: Totals }>,
  dateItem: IDateTabItem,
) {
  const totals = useOwned(() => new LoadedValue<Totals>());
  const units = useOwned(() => new UnfoldingRows<UnitRow[], UnitRow>());
  // A changed dependency gives a new function, and the effect below then loads again. Callers must
  // therefore keep index, fetchTotals and dateItem stable: an object built during render would
  // start a load after every render.
  const reload = useCallback(() => {
    const range = getDataRange(dateItem);
    void totals.load(fetchTotals(range).then(dataOf), range);
    void units.load(fetchUnitRows(index, "top", range), range);
  }, [index, fetchTotals, dateItem, totals, units]);
  useEffect(reload, [reload]);

  // The request is wrapped in a function, so it starts only if subRows calls it.
  const onFetchSubData = ({ id }: UnitRow) =>
    units.subRows(id, () =>
      fetchUnitRows(index, "unfolded", { ...getDataRange(dateItem), parentDepId: id }),
    );
  return { totals, table: { index, units, dateItem, reload, onFetchSubData, showExpand: true } };
}

/**
 * The inherited table props are spread first, so the rows, headerData and onPressBodyItem that
 * UnitTable sets itself win over them.
 */
interface UnitTableProps extends Partial<TableProps<UnitRow>> {
  index: CoreIndex;
  units: LoadedValue<UnitRow[]>;
  dateItem: IDateTabItem;
  reload: () => void;
}

/** One index by department and staff. */
export const UnitTable = observer(
  ({ index, units, dateItem, reload, ...table }: UnitTableProps) => (
    <Table<UnitRow>
      {...table}
      {...rowsOrState(units, units.value, reload)}
      headerData={useSteadyColumns(index.getProcessedHeaders(), dateItem)}
      onPressBodyItem={(row, key) => index.onPressBodyItem(row, key, dateItem)}
    />
  ),
);
