import { dateUtils } from "@/core/date/dateUtils";
import { type SortDirection, sortRows } from "@/core/list/sortValue";
import { percentToPoint } from "@/core/numbers/percent";
import { asDate } from "@/core/reading/answer";
import type { Columns, SortDataType, TableColumn } from "./types";

export interface Sort {
  /** Empty for the order in which the rows were given. */
  field: string;
  direction: SortDirection;
  type?: SortDataType;
}

export const UNSORTED: Sort = { field: "", direction: "desc" };

const fieldOf = (column: TableColumn) => column.sortField || column.key;

/** Without a `defaultSort` column, the first sortable one counts if it has a `sortField`. */
export function defaultSort(columns: Columns): Sort {
  const marked = columns.find((column) => column.defaultSort);
  if (marked) return { field: fieldOf(marked), direction: "desc", type: marked.sortDataType };
  return { ...UNSORTED, field: columns.find((column) => column.sort)?.sortField ?? "" };
}

export const directionOf = (column: TableColumn, sort: Sort): SortDirection | undefined =>
  fieldOf(column) === sort.field ? sort.direction : undefined;

export const sortAfterPress = (column: TableColumn, sort: Sort): Sort => ({
  field: fieldOf(column),
  direction: directionOf(column, sort) === "desc" ? "asc" : "desc",
  type: column.sortDataType,
});

export const isSameSort = (one: Sort, other: Sort) =>
  one.field === other.field && one.direction === other.direction && one.type === other.type;

const READERS: Record<SortDataType | "number", (value: unknown) => number> = {
  number: Number,
  percent: (value) => percentToPoint(String(value)),
  date: (value) => dateUtils.dateToTimestamp(value instanceof Date ? value : asDate(value)),
};

/** A sorted copy. Values that are missing or not numbers come last in both directions. */
export function sorted<Row extends object>(rows: readonly Row[], sort: Sort): readonly Row[] {
  if (!sort.field) return rows;
  const read = READERS[sort.type ?? "number"];
  return sortRows(rows, sort.field, sort.direction, (value) =>
    (value ?? "") === "" ? Number.NaN : read(value),
  );
}
