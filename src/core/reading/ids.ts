// Ids, versions and revisions travel as strings of digits, because a phone's numbers are exact only
// up to 2^53. They stay strings: these rules say which are valid, and how two of them compare.

const LARGEST_64_BIT = "9223372036854775807";

/** Digits without a leading zero, of any length; "0" isn't an id. */
export const isId = (value: unknown): value is string =>
  typeof value === "string" && /^[1-9]\d*$/.test(value);

/** An id that fits the server's signed 64-bit numbers. */
export const isId64 = (value: unknown): value is string => isId(value) && fits64(value);

/** Versions and revisions start at "0". */
export const isVersion = (value: unknown): value is string => value === "0" || isId(value);

export const isVersion64 = (value: unknown): value is string => value === "0" || isId64(value);

/** Below 0 when the first of two such strings is the smaller number, 0 when they are equal. */
export function compareDecimals(one: string, other: string): number {
  if (one.length !== other.length) return one.length - other.length;
  return one < other ? -1 : Number(one > other);
}

const fits64 = (digits: string) => compareDecimals(digits, LARGEST_64_BIT) <= 0;

/** A random version-4 UUID in either letter case: the form of every idempotency key. */
export const isUuid = (value: unknown): value is string =>
  typeof value === "string" &&
  /^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i.test(value);
