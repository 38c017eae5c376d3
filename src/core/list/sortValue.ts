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
 * A sorted copy; equal rows keep their order. A column of strings sorts as text, any other by
 * number. What isn't a number ("-") comes last in both directions: among the numbers it would upset
 * their order.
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
  const compare = (a: string | number, b: string | number) => (a === b ? 0 : a < b ? -sign : sign);
  return rows
    .map((row, at) => ({
      row,
      text: String(values[at]),
      number: isText ? Number.NaN : Number(values[at]),
    }))
    .sort((a, b) => {
      const [isWordA, isWordB] = [Number.isNaN(a.number), Number.isNaN(b.number)];
      if (isWordA !== isWordB) return isWordA ? 1 : -1;
      return isWordA ? compare(a.text, b.text) : compare(a.number, b.number);
    })
    .map(({ row }) => row);
}
