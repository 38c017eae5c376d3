import { expect, expectTypeOf, it } from "vitest";
import { logLines } from "@/testing/logLines";
import {
  asCallback,
  asFlag,
  asId,
  asList,
  asNumber,
  asPage,
  asRecord,
  asText,
  count,
  flag,
  list,
  map,
  maybe,
  nullable,
  oneOf,
  optional,
  parse,
  record,
  required,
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

it.each([
  // value, text, number, flag, id
  ["", "", undefined, undefined, undefined],
  [0, "0", 0, false, 0],
  ["1", "1", 1, true, "1"],
  ["-12.50", "-12.50", -12.5, undefined, "-12.50"],
  ["0x10", "0x10", undefined, undefined, "0x10"],
  ["false", "false", undefined, false, "false"],
  [true, undefined, undefined, true, undefined],
  [Number.NaN, undefined, undefined, undefined, undefined],
  [null, undefined, undefined, undefined, undefined],
  [[1], undefined, undefined, undefined, undefined],
  [{}, undefined, undefined, undefined, undefined],
])("reads %j as text %j, number %j, flag %j and id %j", (value, ...read) => {
  expect([asText, asNumber, asFlag, asId].map((reader) => reader(value))).toEqual(read);
});

it("reads what can be used of a page, and keeps unknown fields for the server", () => {
  const readPage = asPage(
    {
      id: required(asId),
      name: withDefault(asText, ""),
      kind: maybe(oneOf(["PERSON"])),
      tags: asList(asText),
    },
    { amount: asNumber },
  );
  const rows = [
    null,
    { name: "no id" },
    { id: "9007199254740993", name: {}, kind: "ROBOT", tags: "a", version: null },
    { id: 7, name: 88, kind: "PERSON", tags: ["a", null, 2] },
  ];
  expect(readPage({ rows, total: "45", sum: { amount: "1.5" } })).toStrictEqual({
    rows: [
      { id: "9007199254740993", name: "", tags: [], version: null },
      { id: 7, name: "88", kind: "PERSON", tags: ["a", "2"] },
    ],
    total: 45,
    sum: { amount: 1.5 },
  });
  for (const odd of [null, "<html>", [], { rows: {}, total: "many", sum: 3 }]) {
    expect(readPage(odd)).toEqual({ rows: [], sum: {} });
  }
  expectTypeOf(readPage(null).rows).toEqualTypeOf<
    Readonly<{ id: string | number; name: string; tags: string[]; kind?: "PERSON" }>[]
  >();
});

it("logs, once for all rows, what is left out of a page", () => {
  const readPage = asPage({ id: required(asId), tags: asList(text) });
  logLines();
  readPage({ rows: [{ id: 1, tags: [7] }, { id: 2, tags: [7] }, { name: "甲" }, {}], total: 4 });
  readPage({ total: 0 });
  readPage({ total: 251 });
  expect(logLines()).toEqual(["[0]", "[2].id", "rows"].map((at) => `answer refused at "${at}"`));
});

it("takes a callback only if it is a function", () => {
  const readParams = asRecord({ onDone: asCallback<[name: string]> });
  const onDone = () => {};
  expect([{ onDone }, { onDone: "alert" }, undefined].map(readParams)).toEqual([
    { onDone },
    {},
    {},
  ]);
  expectTypeOf(readParams({})).toEqualTypeOf<{ readonly onDone?: (name: string) => void }>();
});
