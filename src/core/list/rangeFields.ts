/** The two request fields of each date item, by the item's key. */
export type RangeFields = Readonly<Record<string, readonly [begin: string, end: string]>>;

/** Turns the filter panel's values into request fields. A range never chosen gives no fields. */
export function splitRanges(
  values: Record<string, unknown>,
  ranges: RangeFields,
): Record<string, unknown> {
  const fields = Object.entries(values).flatMap(([key, value]): [string, unknown][] => {
    const names = ranges[key];
    if (!names) return [[key, value]];
    if (!value) return [];
    const { start, end } = value as { start?: string; end?: string };
    return [
      [names[0], start],
      [names[1], end],
    ];
  });
  return Object.fromEntries(fields);
}
