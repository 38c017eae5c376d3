import { defaultSort, isSameSort, type Sort, sorted, UNSORTED } from "./sort";
import type { Columns, TableRow } from "./types";

interface Given {
  columns: Columns;
  records: readonly TableRow[];
  resetSort: boolean;
}

/** A row's sub-rows, or the request that is fetching them. A folded row has neither. */
type Unfolding = { subRows: readonly TableRow[] } | { request: object };

export interface TableState extends Given {
  sort: Sort;
  /** The records in the order shown. */
  rows: readonly TableRow[];
  /** By record and not by id: a department and a salesperson can have the same one. */
  unfolded: ReadonlyMap<TableRow, Unfolding>;
}

export const EMPTY_TABLE: TableState = {
  columns: [],
  records: [],
  resetSort: false,
  sort: UNSORTED,
  rows: [],
  unfolded: new Map(),
};

const areSame = (one: readonly TableRow[], other: readonly TableRow[]) =>
  one.length === other.length && one.every((row, at) => row === other[at]);

/** The state, updated with the caller's current props; the same object if nothing has changed. */
export function withGiven(state: TableState, { columns, records, resetSort }: Given): TableState {
  let next = state;
  if (columns !== state.columns || resetSort !== state.resetSort) {
    next = { ...state, columns, resetSort };
    if (resetSort) next = withSort(next, defaultSort(columns));
  }
  if (areSame(records, state.records)) return next;
  const own = [...records];
  return { ...next, records: own, rows: sorted(own, next.sort), unfolded: new Map() };
}

/** Equal rows keep the order in which they were shown. */
export function withSort(state: TableState, sort: Sort): TableState {
  if (isSameSort(sort, state.sort)) return state;
  const rows = sort.field ? sorted(state.rows, sort) : state.records;
  return { ...state, sort, rows, unfolded: new Map() };
}

export function withUnfolding(state: TableState, row: TableRow, unfolding?: Unfolding): TableState {
  const unfolded = new Map(state.unfolded);
  if (unfolding) unfolded.set(row, unfolding);
  else unfolded.delete(row);
  return { ...state, unfolded };
}

/** A failed request has no sub-rows. A request that the row no longer waits for changes nothing. */
export function withAnswer(
  state: TableState,
  row: TableRow,
  request: object,
  subRows?: readonly TableRow[],
): TableState {
  const unfolding = state.unfolded.get(row);
  const isAwaited = unfolding && "request" in unfolding && unfolding.request === request;
  return isAwaited ? withUnfolding(state, row, subRows && { subRows }) : state;
}

export interface Line {
  record: TableRow;
  /** The row that a sub-row belongs to. */
  parent?: TableRow;
  fold: "folded" | "loading" | "unfolded";
}

/** What stands in the table from top to bottom. */
export function linesOf(
  rows: TableState["rows"],
  unfolded: TableState["unfolded"],
  showExpand: boolean,
): Line[] {
  return rows.flatMap((record): Line | Line[] => {
    const unfolding = unfolded.get(record);
    if (!unfolding) return { record, fold: "folded" };
    if ("request" in unfolding) return { record, fold: "loading" };
    const subRows = showExpand ? unfolding.subRows : [];
    return [
      { record, fold: "unfolded" },
      ...subRows.map((subRow): Line => ({ record: subRow, parent: record, fold: "folded" })),
    ];
  });
}

/** The row that cells and callers get. The record itself may be a store's, and is never changed. */
export function shownRow(
  { record, parent, fold }: Line,
  index: number,
  { isNumbered, showExpand }: { isNumbered: boolean; showExpand: boolean },
): TableRow {
  if (!isNumbered && !showExpand) return record;
  const place = parent
    ? { __level: 1, __parentId: parent.id }
    : { __level: 0, isExpanded: fold === "unfolded" };
  return { ...record, ...(isNumbered && { indexNum: index + 1 }), ...(showExpand && place) };
}
