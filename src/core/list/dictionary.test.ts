/*
 * Checks the dictionary helpers that flatten department trees, name chosen codes and prepare
 * entries for pickers.
 */
import { expect, it } from "vitest";
import {
  type DepartmentNode,
  flattenTree,
  formatCityData2Picker,
  formatToPickerData,
  getCodeName,
} from "./dictionary";

it("flattens a department tree level by level", () => {
  const node = (id: string, ...childList: DepartmentNode[]) => ({
    id,
    depName: id,
    childList,
  });
  // A and E form the first level, B and C the second, D the third; a walk branch by branch would
  // give A, B, D, C, E.
  const tree = [node("A", node("B", node("D")), node("C")), node("E")];
  expect(flattenTree(tree).map((entry) => entry.codeName)).toEqual(["A", "E", "B", "C", "D"]);
});

it("names a choice of two levels and gives every picker a second column", () => {
  const items = [{ codeName: "一批", codeValue: 20001 }];
  const entries = [
    { codeName: "批发", codeValue: 20000, items },
    { codeName: "工厂", codeValue: 10000 },
  ];
  expect(getCodeName(entries, [20000, 20001])).toEqual(["批发", "一批"]);
  expect(getCodeName(entries, [10000])).toEqual(["工厂", "工厂"]);
  expect(getCodeName(entries, [1, 2])).toEqual([]);
  // The formatters write into the entries themselves, so this one runs first: after
  // `formatToPickerData` the second entry would keep its blank child and `children` wouldn't be
  // undefined here.
  expect(formatCityData2Picker(entries).map((entry) => entry.children)).toEqual([
    [{ label: "一批", value: 20001 }],
    undefined,
  ]);
  expect(formatToPickerData(entries)[1]).toMatchObject({
    value: 10000,
    children: [{ label: "", value: "" }],
  });
});
