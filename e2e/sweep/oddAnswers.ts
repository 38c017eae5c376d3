import type { Fault } from "../../server/faults";

type Fields = Record<string, unknown>;

const isRecord = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);

const mapFields = (record: Fields, change: (value: unknown, name: string) => unknown): Fields =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value, name)]));

const isRows = (value: unknown): value is Fields[] => Array.isArray(value) && value.some(isRecord);

const hasRows = (value: unknown): boolean =>
  isRows(value) || (isRecord(value) && Object.values(value).some(hasRows));

/**
 * Spoils the first rows of every list: one keeps its ids, so that it is still drawn, one keeps
 * nothing, and one isn't even a record. An answer without rows has its own fields spoiled.
 */
function spoil(value: unknown, odd: (value: unknown) => unknown): unknown {
  const butIds = (field: unknown, name: string) =>
    /(^id|Id|Ref)$/.test(name) ? field : odd(field);
  if (isRows(value)) {
    const [first = {}, second = first, ...rest] = value;
    return [mapFields(first, butIds), mapFields(second, odd), null, ...rest];
  }
  if (!isRecord(value)) return odd(value);
  if (!hasRows(value)) return mapFields(value, butIds);
  return mapFields(value, (field) => (hasRows(field) ? spoil(field, odd) : field));
}

function ofAnotherType(value: unknown): unknown {
  if (typeof value === "string") return { text: 1 };
  return typeof value === "object" ? 7 : "若干";
}

/** The faults to try on a call whose good answer is `good`, by a name for the report. */
export const badAnswers = (good: Fields): Record<string, Fault> => ({
  refused: { envelope: { code: -1, msg: "系统繁忙" } },
  cut: { cut: "before" },
  "data null": { envelope: { ...good, data: null } },
  "null fields": { envelope: { ...good, data: spoil(good.data, () => null) } },
  "wrong types": { envelope: { ...good, data: spoil(good.data, ofAnotherType) } },
});

/** The answer with a mark in front of every Chinese string. */
export function marked(value: unknown, mark: string): unknown {
  if (typeof value === "string") return /\p{Script=Han}/u.test(value) ? mark + value : value;
  if (Array.isArray(value)) return value.map((one) => marked(one, mark));
  return isRecord(value) ? mapFields(value, (field) => marked(field, mark)) : value;
}
