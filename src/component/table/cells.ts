import { dateUtils } from "@/core/date/dateUtils";
import { NO_FIGURE } from "@/core/numbers/figure";
import { asDate, asTextOrEmpty } from "@/core/reading/answer";
import type { Columns, TableColumn, TableRow } from "./types";

const SCROLLING_WIDTH = 80;

/** Undefined for a column that shares the table's width, until the table has been measured. */
export function columnWidths(
  columns: Columns,
  isPinned: boolean,
  tableWidth: number,
): (number | undefined)[] {
  if (isPinned) return columns.map(({ width }) => width ?? SCROLLING_WIDTH);
  const taken = columns.reduce((sum, { width = 0 }) => sum + width, 0);
  const sharing = columns.filter(({ width }) => width === undefined).length;
  const share = tableWidth > taken ? Math.floor((tableWidth - taken) / sharing) : undefined;
  return columns.map(({ width }) => width ?? share);
}

/** The line under a column's label; none for a column without a total. */
export function headerTotal(
  column: TableColumn,
  sumInfo?: object,
  isUnknown = false,
): string | undefined {
  const hasOwn = "value" in column;
  if (!hasOwn && !(column.showSum && sumInfo)) return undefined;
  if (isUnknown) return NO_FIGURE;
  return hasOwn
    ? asTextOrEmpty(column.value)
    : asTextOrEmpty((sumInfo as TableRow)[column.key]) || "0";
}

/** What a cell reads: one text, or one for each entry of a list. */
export function cellTexts(row: TableRow, column: TableColumn, isFirst: boolean): string[] {
  if (column.key === "edit") return [asTextOrEmpty(row.editText)];
  const value = row[column.key];
  if (column.textType) {
    const date = value instanceof Date ? value : asDate(value);
    return [dateUtils.formatDataWith(date, column.textType)];
  }
  if (!value) return [String(column.tableValuePlaceholder ?? (isFirst ? "-" : 0))];
  return Array.isArray(value) ? value.map(asTextOrEmpty) : [asTextOrEmpty(value)];
}

export function subText(row: TableRow, { subValueKey }: TableColumn): string {
  return asTextOrEmpty((subValueKey && row[subValueKey]) || "");
}
