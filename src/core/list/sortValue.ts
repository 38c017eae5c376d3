import { isoTime } from "../date/parse";

/** What a field sorts by: dates by time, percentages by their number, everything else as it is. */
export function getSortValue(value: unknown): unknown {
  if (value === undefined || value === null) return "";
  if (typeof value !== "string") return value;
  const time = isoTime(value);
  if (!Number.isNaN(time)) return time;
  return value.includes("%") ? Number.parseFloat(value) / 100 : value;
}

/**
 * Texts compare as texts and everything else as numbers; what spells no number equals everything.
 * That is what the language's own comparison does.
 */
function compareSortValues(a: unknown, b: unknown): number {
  const [left, right] = [a as number, b as number];
  if (left < right) return -1;
  return left > right ? 1 : 0;
}

export type SortDirection = "asc" | "desc";

/** A sorted copy; equal rows keep their order. */
export function sortRows<Row extends object>(
  rows: readonly Row[],
  field: string,
  direction: SortDirection,
  sortValue: (value: unknown) => unknown = getSortValue,
): Row[] {
  const sign = direction === "asc" ? 1 : -1;
  return rows
    .map((row) => ({ row, value: sortValue((row as Record<string, unknown>)[field]) }))
    .sort((a, b) => sign * compareSortValues(a.value, b.value))
    .map(({ row }) => row);
}
