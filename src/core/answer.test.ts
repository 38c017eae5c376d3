/*
 * Builds the check of a page from small checks and runs it over good and bad data. The friends sit
 * in a list inside a record, so the path of a violation has to be gathered through each level,
 * from the root "data" down to the field.
 */
import { expect, it } from "vitest";
import {
  count,
  flag,
  list,
  map,
  nullable,
  oneOf,
  optional,
  parse,
  record,
  text,
  trimmedText,
  where,
  withDefault,
} from "./answer";

const friend = record({
  id: text,
  name: trimmedText,
  remark: optional(text),
  avatar: nullable(text),
  group: withDefault(text, "none"),
  kind: optional(oneOf(["PERSON", "GROUP"])),
});
/**
 * The rule runs only after both fields have passed. A total below the number of rows then fails at
 * "data.total".
 */
const page = where(
  record({ total: count, items: list(friend) }),
  ({ total, items }) => total >= items.length,
  ".total",
);
const parsePage = (data: unknown) =>
  parse(page, data, (path) => new Error(`friends_invalid:${path}`), "data");

const ann = { id: "1", name: " Ann ", remark: null, avatar: null, extra: true };

it("gives a new record of the named fields, in their order", () => {
  const { items } = parsePage({ items: [{ ...ann, kind: "GROUP" }, ann], total: 2 });
  expect(JSON.stringify(items)).toBe(
    '[{"id":"1","name":"Ann","avatar":null,"group":"none","kind":"GROUP"},' +
      '{"id":"1","name":"Ann","avatar":null,"group":"none"}]',
  );
});

// The row without an avatar fails because `nullable` accepts null but not a missing field.
// "toString" is a name that plain objects inherit, so looking the kind up in an object would
// wrongly find it.
it.each([
  ["data", null],
  ["data", []],
  ["data.total", { items: [] }],
  ["data.total", { total: 1.5, items: [] }],
  ["data.total", { total: 0, items: [ann] }],
  ["data.items", { total: 0, items: {} }],
  ["data.items[1]", { total: 2, items: [ann, 7] }],
  ["data.items[0].id", { total: 1, items: [{ ...ann, id: 1 }] }],
  ["data.items[0].name", { total: 1, items: [{ ...ann, name: "  " }] }],
  ["data.items[0].avatar", { total: 1, items: [{ id: "1", name: "Ann" }] }],
  ["data.items[0].kind", { total: 1, items: [{ ...ann, kind: "toString" }] }],
])("names the place of a violation: %s", (path, data) => {
  expect(() => parsePage(data)).toThrow(new Error(`friends_invalid:${path}`));
});

it("has no dot in front of a path without a root, and lets other errors through", () => {
  const failure = (path: string) => new Error(path);
  expect(() => parse(record({ on: flag }), {}, failure)).toThrow(new Error("on"));
  const own = map(text, () => {
    throw new TypeError("own");
  });
  expect(() => parse(record({ a: own }), { a: "" }, failure)).toThrow(new TypeError("own"));
});
