type Row = Record<string, unknown>;

/** Position of the first new row (without `id`) that repeats an earlier row's value, or -1. */
export function findFirstDuplicateKeyWithoutIdIndex(rows: object[], field: string): number {
  const seen = new Set<unknown>();
  return rows.findIndex((row) => {
    const value = (row as Row)[field];
    const isRepeated = !("id" in row) && seen.has(value);
    seen.add(value);
    return isRepeated;
  });
}

/** The fields that are neither empty nor 0: those can be pressed. */
export const getEmptyValueKeys = (row: object, fields: string[]): string[] =>
  fields.filter((field) => (row as Row)[field]);
