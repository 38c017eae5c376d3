const MAX_DEPTH = 64;

/**
 * A copy that nobody else can change. It takes plain records, lists and dates, and fails for
 * anything that it couldn't copy faithfully: class instances, cycles, endless nesting.
 */
export function snapshot<T>(value: T): T {
  return copy(value, []) as T;
}

function copy(value: unknown, path: readonly object[]): unknown {
  if (value === null || typeof value !== "object") return value;
  if (value instanceof Date) return new Date(value);
  if (path.includes(value) || path.length >= MAX_DEPTH) throw new Error("can't be copied");
  const inside = [...path, value];
  if (Array.isArray(value)) return value.map((item) => copy(item, inside));
  const prototype = Object.getPrototypeOf(value);
  if (prototype !== null && prototype !== Object.prototype) throw new Error("can't be copied");
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, copy(item, inside)]));
}
