/**
 * Checks for what comes from outside, made once where it enters. A check is a function that gives
 * the value with its type, or ends the parse; small ones are put together to larger ones:
 *
 *     const friend = record({ id: idText, name: text, remark: optional(text) });
 *     type Friend = Checked<typeof friend>;
 *
 *     parse(list(friend), data, (path) => new Error(`friends_invalid:${path}`), "data");
 *
 * A missing name in the third row then fails with "friends_invalid:data[2].name". A check that
 * throws an error of its own ends the parse with that very error.
 */
export type Check<T> = (value: unknown) => T;
export type Checked<C> = C extends Check<infer T> ? T : never;

class Mismatch extends Error {
  constructor(readonly path: string) {
    super(`Unexpected value at "${path}"`);
  }
}

/** Checks a value; a violation fails with the caller's own error, made from its path. */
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
    throw failure((root + error.path).replace(/^\./, ""));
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

/** The check of a yes-or-no rule. */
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

/** Anything, for a rule that follows. */
export const anything: Check<unknown> = (value) => value;
export const text = rule((value): value is string => typeof value === "string");
/** A text that is not blank, as it was sent. */
export const filledText = rule(isFilledText);
export const flag = rule((value): value is boolean => typeof value === "boolean");
export const finiteNumber = rule((value): value is number => Number.isFinite(value));
/** A whole number from 0. */
export const count = rule(isCount);
export const positiveCount = rule((value): value is number => isCount(value) && value > 0);

/** One of the given values, of the same type. */
export const oneOf = <const T>(values: readonly T[]): Check<T> =>
  rule((value): value is T => values.includes(value as T));

/** Null or missing give undefined, and a record leaves the field out. */
export const optional =
  <T>(check: Check<T>): Check<T | undefined> =>
  (value) =>
    value === null || value === undefined ? undefined : check(value);

/** Null or missing give the fallback. */
export const withDefault =
  <T, D>(check: Check<T>, fallback: D): Check<T | D> =>
  (value) =>
    value === null || value === undefined ? fallback : check(value);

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

/** A rule over a value whose parts have passed; `place` is added to the path when it is broken. */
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
type RecordOf<F extends Fields> = { [K in Exclude<keyof F, OptionalKeys<F>>]: Checked<F[K]> } & {
  [K in OptionalKeys<F>]?: Exclude<Checked<F[K]>, undefined>;
} extends infer R
  ? { [K in keyof R]: R[K] }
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
