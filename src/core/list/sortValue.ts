import { isoTime } from "../date/parse";

/** What a field sorts by: dates by time, percentages by their number, everything else as it is. */
export function getSortValue(value: unknown): unknown {
  if (value === undefined || value === null) return "";
  if (typeof value !== "string") return value;
  const time = isoTime(value);
  if (!Number.isNaN(time)) return time;
  return value.includes("%") ? Number.parseFloat(value) / 100 : value;
}

export type SortDirection = "asc" | "desc";

/**
 * A sorted copy; equal rows keep their order. A column of texts sorts as texts, any other by number,
 * and rows without a number ("-") come last in both directions: they would keep others unsorted.
 */
export function sortRows<Row extends object>(
  rows: readonly Row[],
  field: string,
  direction: SortDirection,
  sortValue: (value: unknown) => unknown = getSortValue,
): Row[] {
  const sign = direction === "asc" ? 1 : -1;
  const values = rows.map((row) => sortValue((row as Record<string, unknown>)[field]));
  const isText = values.every((value) => typeof value === "string");
  return rows
    .map((row, at) => ({ row, value: isText ? String(values[at]) : Number(values[at]) }))
    .sort(({ value: a }, { value: b }) => {
      if (Number.isNaN(a) || Number.isNaN(b)) return +Number.isNaN(a) - +Number.isNaN(b);
      if (a === b) return 0;
      return a < b ? -sign : sign;
    })
    .map(({ row }) => row);
}
