import type { ReactNode } from "react";
import type { Id } from "@/core/reading/answer";

/** Fields that a row can set for the table, besides those that its columns name. */
export interface RowMarks {
  id?: Id;
  /** The text of the column "edit". */
  editText?: string;
  /** The keys of the columns whose cells can be pressed. */
  enablePressKeys?: readonly string[];
  /** The colour of those cells. */
  fontColor?: string;
  hasSubData?: boolean;
  bgColor?: string;
}

export type TableRow = RowMarks & Record<string, unknown>;

/** A row as the table passes it to callbacks: a copy if the table has something to add. */
export type ShownRow<Row> = Row & {
  indexNum?: number;
  isExpanded?: boolean;
  __level?: 0 | 1;
  __parentId?: Id;
};

export type SortDataType = "percent" | "date";

export interface TableColumn<Row = object> {
  label?: string;
  subTitle?: string;
  /** "column" puts `subTitle` under the label; else it stands beside it. */
  subAlign?: "column" | "row";
  /** The row's field. "indexNum" numbers the rows, "edit" shows their `editText`. */
  key: string;
  /** The field of a smaller second line. */
  subValueKey?: string;
  sort?: boolean;
  /** Sorts by this field in place of `key`. */
  sortField?: string;
  sortDataType?: SortDataType;
  defaultSort?: boolean;
  width?: number;
  /** The total under the label. A column with this field keeps that line even if it is empty. */
  value?: unknown;
  /** Without `value`, takes the total from the table's `sumInfo`. */
  showSum?: boolean;
  /** A press on the total. */
  onPress?(column: TableColumn<Row>): void;
  /** Of the header cell. */
  bgColor?: string;
  textType?: "date" | "dateTime" | "time";
  tableValuePlaceholder?: string | number;
  renderCellExtra?(row: ShownRow<Row>, index: number): ReactNode;
  /** "right" puts the extra beside the cell's text; else it stands under it. */
  extraAlign?: "right" | "bottom";
  renderHeaderExtra?(): ReactNode;
}

export type Columns<Row = object> = readonly Readonly<TableColumn<Row>>[];

/** Frozen columns that several screens share. To show totals, write them into a copy. */
export const sharedColumns = <Row = object>(columns: Columns<Row>): Columns<Row> =>
  Object.freeze(columns.map((column) => Object.freeze(column)));
