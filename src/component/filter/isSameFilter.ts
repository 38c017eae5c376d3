import type { SlideFilterItem } from "./types";

/** An empty choice has many forms: undefined, "", an empty list or record, open dates. */
function withoutEmpty(value: unknown): unknown {
  if (value === "" || value === false || value === null) return undefined;
  if (typeof value !== "object") return value;
  const fields = Object.entries(value).flatMap(([key, field]) => {
    const kept = withoutEmpty(field);
    return kept === undefined ? [] : [[key, kept]];
  });
  return fields.length > 0 ? Object.fromEntries(fields) : undefined;
}

/** Whether both lists describe the same filter fields with the same choices remembered. */
export function isSameFilter(one: SlideFilterItem[], other: SlideFilterItem[]): boolean {
  if (one === other) return true;
  const written = (items: SlideFilterItem[]) =>
    JSON.stringify(
      items.map(({ cacheResult, ...item }) => [sorted(item), withoutEmpty(cacheResult)]),
    );
  return written(one) === written(other);
}

const sorted = (item: object) =>
  Object.entries(item).sort(([first], [second]) => (first < second ? -1 : 1));
