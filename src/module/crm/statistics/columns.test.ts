/*
 * Checks the column lists together with the table helpers that read them: which column sorts
 * first, how widths are divided and what the header totals contain. The expected values are exact,
 * so a change to a shared column shows up here.
 */
import { expect, it } from "vitest";
import { columnWidths } from "@/component/table/cells";
import { defaultSort } from "@/component/table/sort";
import {
  finishTableHeader,
  fullMarketStateTableHeader,
  getAnalysisHeaderData,
  getCustomerAnalysisHeader,
  potentialTableHeader,
  taskFinishTableHeader,
} from "./columns";

it("no screen can leave its totals in a shared list", () => {
  for (const list of [fullMarketStateTableHeader, taskFinishTableHeader]) {
    // Assigning to a frozen object throws. A missing third column would fall back to `{}`, throw
    // nothing and fail the test.
    expect(() => Object.assign(list[2] ?? {}, { value: "3/9" })).toThrow(TypeError);
  }
});

it("heads the deals with their sums and an exactly rounded rate", () => {
  const totals = (rows: object[]) => getCustomerAnalysisHeader(rows).map(({ value }) => value);
  const rows = [
    { customerNum: 30, formalNum: 23, notFormalNum: 7 },
    { customerNum: 10, notFormalNum: 10 },
  ];
  // The second row has no `formalNum`, which counts as 0, so the rate is 23 / 40 = 57.5%, shown as
  // 58%.
  expect(totals(rows)).toEqual([undefined, 40, 17, 23, "58%"]);
  expect(totals([])).toEqual([undefined, 0, 0, 0, 0]);
});

it("gives the staff analysis a column for each group, or the standard ones", () => {
  expect(getAnalysisHeaderData([{ groupRuleId: 7, groupRuleName: "一年内" }]).slice(1)).toEqual([
    { label: "一年内", key: "7", subValueKey: "subValue_7", sort: true, width: 100 },
  ]);
  expect(getAnalysisHeaderData([])[1]).toMatchObject({ key: "above100", defaultSort: true });
});

it("a table is first sorted by the marked column, else by a sort field, else not at all", () => {
  const lists = [potentialTableHeader, taskFinishTableHeader, finishTableHeader];
  expect(lists.map((list) => defaultSort(list).field)).toEqual([
    "unReachNum",
    "potentialFinishNum",
    "",
  ]);
});

it("columns share the width left by fixed ones, unless some are pinned", () => {
  // The fixed 50 and 60 leave 225 of 335; half of that is 112.5, rounded down to 112.
  expect(columnWidths(taskFinishTableHeader, false, 335)).toEqual([50, 60, 112, 112]);
  expect(columnWidths(taskFinishTableHeader, true, 335)).toEqual([50, 60, 80, 80]);
});
