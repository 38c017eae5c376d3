import { refused } from "../log/failure";

/**
 * Checks for data from outside, made once where it enters. A check is a function that returns the
 * value with its type, or ends the parse; small checks are combined into larger ones:
 *
 *     const friend = record({ id: idText, name: text, remark: optional(text) });
 *     type Friend = Checked<typeof friend>;
 *
 *     parse(list(friend), data, (path) => new Error(`friends_invalid:${path}`), "data");
 *
 * A missing name in the third row then fails with "friends_invalid:data[2].name". A check that
 * throws an error of its own ends the parse with that very error.
 *
 * Where no rule is strict, the readers named `as…` (at the end) keep what can be used and drop the
 * rest. They need no `parse`, and work for a route's parameters as well as for an answer:
 *
 *     const readCalls = asPage({ id: required(asId), name: asTextOrEmpty, tags: asList(asText) });
 *     const { rows, total } = readCalls(answer.data);
 */
export type Check<T> = (value: unknown) => T;
export type Checked<C> = C extends Check<infer T> ? T : never;

/** A TypeError, so that its message is never shown to the user if it escapes. */
class Mismatch extends TypeError {
  constructor(readonly path: string) {
    super(`Unexpected value at "${path}"`);
  }
}

/**
 * Checks a value. If it fails, logs the bad value's path, and throws the error that `failure` makes
 * of it. Where a failure is normal, use `maybe`.
 */
export function parse<T>(
  check: Check<T>,
  value: unknown,
  failure: (path: string) => Error,
  root = "",
): T {
  try {
    return check(value);
  } catch (error) {
    if (!(error instanceof Mismatch)) throw error;
    const path = (root + error.path).replace(/^\./, "");
    throw refused(path || "data", failure(path));
  }
}

function checkAt<T>(place: string, check: Check<T>, value: unknown): T {
  try {
    return check(value);
  } catch (error) {
    throw error instanceof Mismatch ? new Mismatch(place + error.path) : error;
  }
}

/** Ends the parse at the value that is being checked, or at a place inside it. */
export function mismatch(place = ""): never {
  throw new Mismatch(place);
}

/** Makes a check from a type guard. */
export const rule =
  <T>(accepts: (value: unknown) => value is T): Check<T> =>
  (value) =>
    accepts(value) ? value : mismatch();

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && value !== null && !Array.isArray(value);
export const isFilledText = (value: unknown): value is string =>
  typeof value === "string" && value.trim() !== "";
export const isCount = (value: unknown): value is number =>
  Number.isInteger(value) && Number(value) >= 0;
/** A whole number from 1 that JavaScript holds exactly: the rule for ids sent as numbers. */
export const isPositiveWhole = (value: unknown): value is number =>
  Number.isSafeInteger(value) && Number(value) > 0;
/** Not empty, not too long, and without blanks at its ends. */
export const isTrimmedText = (value: unknown, longest: number): value is string =>
  typeof value === "string" && value !== "" && value.length <= longest && value === value.trim();

/** Accepts anything: for a value that is checked later. */
export const anything: Check<unknown> = (value) => value;
export const text = rule((value): value is string => typeof value === "string");
/** A text that is not blank, as it was sent. */
export const filledText = rule(isFilledText);
export const flag = rule((value): value is boolean => typeof value === "boolean");
export const finiteNumber = rule((value): value is number => Number.isFinite(value));
/** A whole number from 0. */
export const count = rule(isCount);
/** A count that is small enough to be exact. */
export const safeCount = rule(
  (value): value is number => isCount(value) && Number.isSafeInteger(value),
);
export const positiveCount = rule((value): value is number => isCount(value) && value > 0);

/** One of the given values, of the same type. */
export const oneOf = <const T>(values: readonly T[]): Check<T> =>
  rule((value): value is T => values.includes(value as T));

/** A null or missing value becomes undefined, and `record` leaves the field out. */
export const optional =
  <T>(check: Check<T>): Check<T | undefined> =>
  (value) =>
    value === null || value === undefined ? undefined : check(value);

/** A null or missing value becomes the fallback, as does one that the reader can't use. */
export const withDefault =
  <T, D>(check: Check<T | undefined>, fallback: D): Check<T | D> =>
  (value) => {
    const checked = optional(check)(value);
    return checked === undefined ? fallback : checked;
  };

/** Null counts as a value; a missing field fails. */
export const nullable =
  <T>(check: Check<T>): Check<T | null> =>
  (value) =>
    value === null ? null : check(value);

/** Turns a checked value into another one. */
export const map =
  <T, R>(check: Check<T>, convert: (value: T) => R): Check<R> =>
  (value) =>
    convert(check(value));

/** A further rule for a value that passed `check`; if broken, `place` is added to the path. */
export const where =
  <T>(check: Check<T>, holds: (value: T) => boolean, place = ""): Check<T> =>
  (value) => {
    const checked = check(value);
    return holds(checked) ? checked : mismatch(place);
  };

export const trimmedText = map(filledText, (value) => value.trim());

export const list =
  <T>(check: Check<T>): Check<T[]> =>
  (value) => {
    if (!Array.isArray(value)) return mismatch();
    return value.map((item, index) => checkAt(`[${index}]`, check, item));
  };

type Fields = Record<string, Check<unknown>>;
type OptionalKeys<F extends Fields> = {
  [K in keyof F]: undefined extends Checked<F[K]> ? K : never;
}[keyof F];
/** Read-only, since no screen would notice a row that is changed in place. */
type RecordOf<F extends Fields> = { [K in Exclude<keyof F, OptionalKeys<F>>]: Checked<F[K]> } & {
  [K in OptionalKeys<F>]?: Exclude<Checked<F[K]>, undefined>;
} extends infer R
  ? { readonly [K in keyof R]: R[K] }
  : never;

/** A new record of the named fields, checked and kept in the order given here. */
export function record<F extends Fields>(fields: F): Check<RecordOf<F>> {
  const checks = Object.entries(fields);
  return (value) => {
    if (!isRecord(value)) return mismatch();
    const checked: Record<string, unknown> = {};
    for (const [name, check] of checks) {
      const field = checkAt(`.${name}`, check, value[name]);
      if (field !== undefined) checked[name] = field;
    }
    return checked as RecordOf<F>;
  };
}

/** A value that fails the check becomes undefined: `maybe(oneOf(KINDS))`. */
export const maybe =
  <T>(check: Check<T>): Check<T | undefined> =>
  (value) => {
    try {
      return check(value);
    } catch (error) {
      if (error instanceof Mismatch) return undefined;
      throw error;
    }
  };

/** For a field that a row is useless without: `asRows` leaves such a row out. */
export const required =
  <T>(check: Check<T | undefined>): Check<T> =>
  (value) => {
    const checked = check(value);
    return checked === undefined ? mismatch() : checked;
  };

/** A string as it came, or a number as a string. */
export function asText(value: unknown): string | undefined {
  if (typeof value === "string") return value;
  return Number.isFinite(value) ? String(value) : undefined;
}

/** A number, also from a text such as "-12.5". Not for ids: long ones would lose digits. */
export function asNumber(value: unknown): number | undefined {
  const isNumeric = typeof value === "string" && /^\s*[+-]?\d+(\.\d+)?\s*$/.test(value);
  return maybe(finiteNumber)(isNumeric ? Number(value) : value);
}

export const asTextOrEmpty = withDefault(asText, "");
export const asNumberOrZero = withDefault(asNumber, 0);

/** A record's fields, unchecked. Anything but a record has none. */
export const fieldsOf = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});

/** A boolean, also from 1 or 0, or from any of these as a string, as a link sends them. */
export function asFlag(value: unknown): boolean | undefined {
  if (typeof value === "boolean") return value;
  const written = asText(value);
  if (written === "true" || written === "1") return true;
  return written === "false" || written === "0" ? false : undefined;
}

export type Id = string | number;

/** An id or a code as it came, number or text, because it goes back to the server. */
export const asId = (value: unknown): Id | undefined =>
  isFilledText(value) ? value : maybe(finiteNumber)(value);

/** A point in time as it came, a text or milliseconds; `core/date` reads both. */
export const asDate = asId;

/** A function, else undefined, as a link can send a string: `asCallback<[customer: Customer]>`. */
export const asCallback = <Args extends unknown[] = [], Result = void>(value: unknown) =>
  typeof value === "function" ? (value as (...args: Args) => Result) : undefined;

/** The lengths, as sent, of the lists from which items were left out. */
const sentCounts = new WeakMap<readonly unknown[], number>();

/** How many items the server sent in a list, also those that `asList` has left out. */
export const sentCount = (list: readonly unknown[]): number => sentCounts.get(list) ?? list.length;

/** Where lists had their first unusable items: all rows of a page can lack the same. */
const leftOut = new Set<string>();

function logLeftOut(path: string): void {
  if (leftOut.size === 0) Promise.resolve().then(() => leftOut.clear());
  if (!leftOut.has(path)) refused(path, undefined);
  leftOut.add(path);
}

/** The items that can be used; an empty list for anything but a list. */
export function asList<T>(check: Check<T | undefined>): Check<T[]> {
  const readItem = required(check);
  return (value) => {
    if (!Array.isArray(value)) return [];
    const items: T[] = [];
    let wrong: string | undefined;
    value.forEach((item, index) => {
      try {
        items.push(readItem(item));
      } catch (error) {
        if (!(error instanceof Mismatch)) throw error;
        wrong ??= `[${index}]${error.path}`;
      }
    });
    if (wrong === undefined) return items;
    logLeftOut(wrong);
    sentCounts.set(items, value.length);
    return items;
  };
}

/**
 * A record whose named fields are read; anything else is read as an empty record. The other fields
 * stay as they came, unknown to the type, so that the whole record can go back to the server.
 */
export function asRecord<F extends Fields>(fields: F): Check<RecordOf<F>> {
  const readNamed = record(fields);
  return (value) => {
    const given = fieldsOf(value);
    const others = Object.entries(given).filter(([name]) => !Object.hasOwn(fields, name));
    return { ...Object.fromEntries(others), ...readNamed(given) };
  };
}

/** Like `asRecord`, but undefined for anything but a record. */
export function asOptionalRecord<F extends Fields>(fields: F): Check<RecordOf<F> | undefined> {
  const read = asRecord(fields);
  return (value) => (isRecord(value) ? read(value) : undefined);
}

/** Reads each row like `asRecord`. Leaves out those that aren't records or fail a strict check. */
export const asRows = <F extends Fields>(fields: F): Check<RecordOf<F>[]> =>
  asList(asOptionalRecord(fields));

/** The server's usual page: `rows`, the `total` of all pages, and the figures in `sum`. */
export function asPage<F extends Fields, S extends Fields = Record<never, never>>(
  rowFields: F,
  sumFields = {} as S,
): Check<{ rows: RecordOf<F>[]; total: number | undefined; sum: RecordOf<S> }> {
  const readRows = asRows(rowFields);
  const readSum = asRecord(sumFields);
  return (value) => {
    const page = fieldsOf(value);
    const total = asNumber(page.total);
    if (total && !Array.isArray(page.rows)) refused("rows", undefined);
    return {
      ...page,
      rows: readRows(page.rows),
      total,
      sum: readSum(page.sum),
    };
  };
}
