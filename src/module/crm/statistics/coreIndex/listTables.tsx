/*
 * Shows the units below a chosen department as a flat table, once for each core index. ListTable
 * loads rows for the place "list" and hands them to UnitTable, while the exported components
 * differ only in the index they pass.
 */
import { useCallback, useEffect } from "react";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import type { Id } from "@/core/reading/answer";
import { getDataRange, type IDateTabItem } from "../period/dateOptions";
import {
  type CoreIndex,
  fetchUnitRows,
  followIndex,
  formalIndex,
  potentialIndex,
  type UnitRow,
} from "./indices";
import { UnitTable } from "./UnitTable";

interface ListTableProps {
  /** A new object reloads the table. */
  searchData: IDateTabItem & { depId?: Id };
}

/** The direct children of one department. They don't unfold, and their names open nothing. */
function ListTable({ index, searchData }: ListTableProps & { index: CoreIndex }) {
  const units = useOwned(() => new LoadedValue<UnitRow[]>({ underToast: true }));
  const reload = useCallback(() => {
    // The department is sent as parentDepId, as when a row unfolds in useIndexTab. It is undefined
    // if searchData names no department.
    const filter = { parentDepId: searchData.depId, ...getDataRange(searchData) };
    void units.load(fetchUnitRows(index, "list", filter), filter);
  }, [units, index, searchData]);
  useEffect(reload, [reload]);
  // Computed on every render, which starts no load because reload depends on searchData itself.
  const dateItem = getDataRange(searchData);
  return <UnitTable resetSort index={index} units={units} dateItem={dateItem} reload={reload} />;
}

export const PotentialTable = (props: ListTableProps) => (
  <ListTable {...props} index={potentialIndex} />
);
export const FollowTable = (props: ListTableProps) => <ListTable {...props} index={followIndex} />;
export const FormalTable = (props: ListTableProps) => <ListTable {...props} index={formalIndex} />;
