/*
 * Checks how a level of the department tree is opened, left and searched, using one tree of six
 * departments on three levels.
 */
import { describe, expect, it } from "vitest";
import type { DepartmentNode } from "@/core/list/dictionary";
import {
  type Level,
  levelAt,
  levelBelow,
  levelOf,
  searchTreeByName,
  topLevel,
} from "./departmentTree";

/**
 * A leaf has no `childList` field at all, so the tests also cover the fallback to an empty list.
 */
const node = (id: number, depName: string, childList?: DepartmentNode[]) => ({
  id,
  depName,
  ...(childList && { childList }),
});
const shop = node(5, "Shop A");
const east = node(3, "东区", [shop, node(6, "门店 B")]);
const sales = node(1, "销售部", [east, node(4, "西区")]);
const finance = node(2, "财务部");
const tree = [sales, finance];

const seen = ({ trail, nodes }: Level) => [
  trail.map(({ label }) => label).join("/"),
  nodes.map(({ depName }) => depName).join(","),
];

describe("the department tree", () => {
  // A leaf opens its parent's level, or the top if it has no parent. Ids are compared strictly, so
  // the text "3" counts as unknown.
  it.each([
    ["a department with children", 3, ["所有部门/销售部/东区", "Shop A,门店 B"]],
    ["a leaf among its siblings", 4, ["所有部门/销售部", "东区,西区"]],
    ["a top-level leaf", 2, ["所有部门", "销售部,财务部"]],
    ["an id that it doesn't hold", 99, ["所有部门", "销售部,财务部"]],
    ["an id given as text", "3", ["所有部门", "销售部,财务部"]],
    ["no earlier choice", undefined, ["所有部门", "销售部,财务部"]],
  ])("opens at %s", (_, id, expected) => {
    expect(seen(levelOf(tree, id))).toEqual(expected);
  });

  it("goes down by departments and back by the trail", () => {
    const deep = levelBelow(levelBelow(topLevel(tree), sales), east);
    expect(seen(deep)).toEqual(["所有部门/销售部/东区", "Shop A,门店 B"]);
    // Index 2 is the last crumb of three, so the very same level comes back.
    expect(levelAt(tree, deep, 2)).toBe(deep);
    expect(seen(levelAt(tree, deep, 1))).toEqual(["所有部门/销售部", "东区,西区"]);
    expect(seen(levelAt(tree, deep, 0))).toEqual(["所有部门", "销售部,财务部"]);
  });

  it("finds names on every level whatever their case, parents first", () => {
    expect(searchTreeByName(tree, "区")).toEqual([east, sales.childList?.[1]]);
    // Both the name and the text are lowercased before they are compared.
    expect(searchTreeByName(tree, "shop a")).toEqual([shop]);
  });
});
