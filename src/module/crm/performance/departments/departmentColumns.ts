/*
 * Adapts the shared department headers to the period and the mode. With targets, each column but
 * the name gets the total of its field in the header; in the comparison, the changes against last
 * year are added by row and department id instead.
 */
import type { TableColumn } from "@/component/table/types";
import { departmentHeadersV2 } from "../../statistics/coreIndex/performanceColumns";
import { withChangeTexts } from "../changeTexts";
import { type Comparison, headerTotal } from "../comparison";
import { isDaily, type PaymentPeriod } from "../period";
import type { DepartmentRow } from "./departmentRows";

/** Each value is also its option's index in the drop-down. */
export enum ETableType {
  TARGET = 0,
  COMPARE = 1,
}

type Column = TableColumn<DepartmentRow>;

/** The column without its target or rate, and sorted by its amount. */
function withoutTarget({ subValueKey, sortField, sortDataType, ...column }: Column): Column {
  return column;
}

export function departmentColumns(
  { rows, changes }: Comparison<DepartmentRow>,
  period: PaymentPeriod,
  mode: ETableType,
): Column[] {
  const isCompared = mode === ETableType.COMPARE;
  return departmentHeadersV2.map((base) => {
    // The comparison drops the target parts for monthly periods too, not only for daily ones.
    const column = isCompared || isDaily(period) ? withoutTarget(base) : base;
    if (column.key === "depName") return isCompared ? { ...column, subTitle: "(同比)" } : column;
    return isCompared
      ? withChangeTexts<DepartmentRow>(column, changes, (row) => row.depId)
      : { ...column, value: headerTotal(rows, String(column.key)) };
  });
}
