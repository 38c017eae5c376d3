/*
 * Checks the table's pure rules without rendering: how values of mixed kinds are ordered, and what
 * cells, second lines and totals read when values are missing or odd.
 */
import { expect, it } from "vitest";
import { cellTexts, headerTotal, subText } from "./cells";
import { type Sort, sorted } from "./sort";
import type { TableColumn } from "./types";

// Values that aren't numbers come last in both directions, in the order given, and "12" counts as
// 12. As percentages, 12.5% and 12.9% tie and keep their order, while "/" ranks above -3%.
it.each<[Partial<Sort>, unknown[], unknown[]]>([
  [{}, [5, "/", null, "无", "12"], ["12", 5, "/", null, "无"]],
  [{ direction: "asc" }, ["/", 12, "", null, 5, 0], [0, 5, 12, "/", "", null]],
  [{ type: "percent" }, [null, "-3%", "/", "12.5%", "12.9%"], ["12.5%", "12.9%", "/", "-3%", null]],
  [
    { type: "date" },
    ["soon", "2024-01-02", "2024-03-01 08:00"],
    ["2024-03-01 08:00", "2024-01-02", "soon"],
  ],
])("the order %o of %j", (sort, values, expected) => {
  const rows = values.map((value) => ({ value }));
  const order = sorted(rows, { field: "value", direction: "desc", ...sort });
  expect(order.map(({ value }) => value)).toEqual(expected);
});

// A plain 0 reads "-" in the first column, and an `edit` cell ignores its value 7 because it reads
// `editText`.
it.each<[Partial<TableColumn>, unknown, boolean, string[]]>([
  [{}, 0, true, ["-"]],
  [{}, null, false, ["0"]],
  [{ tableValuePlaceholder: "/" }, "", true, ["/"]],
  [{ key: "edit" }, 7, false, [""]],
  [{ textType: "date" }, undefined, false, [""]],
  [{ textType: "dateTime" }, "2024-05-02 09:30:15", false, ["24-05-02 09:30"]],
  [{}, ["甲", "乙"], false, ["甲", "乙"]],
  [{}, { odd: true }, false, [""]],
])("a cell of %o with %j, first: %s, reads %j", (column, value, isFirst, expected) => {
  expect(cellTexts({ value }, { key: "value", ...column }, isFirst)).toEqual(expected);
});

it("an empty second line is left out, an empty total is not", () => {
  expect(subText({ total: 0 }, { key: "n", subValueKey: "total" })).toBe("");
  // The column's own `value` wins over the sum 4 even when undefined, because the key's presence
  // decides.
  expect(headerTotal({ key: "n", value: undefined, showSum: true }, { n: 4 })).toBe("");
  expect(headerTotal({ key: "n", showSum: true }, {})).toBe("0");
  expect(headerTotal({ key: "n", showSum: true })).toBeUndefined();
});
