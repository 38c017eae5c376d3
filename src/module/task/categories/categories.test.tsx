/*
 * Checks the category rules, mostly as plain functions: how boss tasks are summed, when their
 * names replace the summary, how keys and filters map to each other, which segments show and how
 * far the row scrolls. The last test renders the Renka bar and reads it through roles and spoken
 * labels.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import type { AiTaskContract } from "@/session/api/taskContract";
import { bossTypeOptions, isBossSummaryKey, isBossTypeKey, usesNamedBossTypes } from "./bossTypes";
import { categoryFilter } from "./categories";
import { offsetShowing, visibleSegmentOptions } from "./categorySegments";
import { RenkaTaskCategories } from "./RenkaTaskCategories";
import { renkaKey } from "./renkaCategories";

/**
 * The counts are passed as an object because a row may carry `cnt`, `count` or both.
 */
const boss = (subType: string, counted: object) => ({
  taskType: "boss_assigned_followup",
  subType,
  ...counted,
});

test("the boss's tasks are summed by name, and the selected name stays offered", () => {
  // The first two names are equal once trimmed, and `count` wins over `cnt` where both exist, so
  // the sum is 3 + 2 = 5 and the 9 is ignored. The summary's own name and the repurchase row add
  // nothing.
  const rows = [
    boss("清库存", { cnt: 3 }),
    boss(" 清库存 ", { count: 2, cnt: 9 }),
    boss("老板安排", { cnt: 5 }),
    { taskType: "repurchase", subType: "大客复购", cnt: 1 },
  ];
  expect(bossTypeOptions(rows, "bossAssigned:订货会")).toEqual([
    { key: "bossAssigned:清库存", title: "清库存", count: 5 },
    { key: "bossAssigned:订货会", title: "订货会", count: 0 },
  ]);
  // A key that carries the summary's name is no named category, so it is not kept with a count of
  // 0.
  expect(bossTypeOptions([], "bossAssigned:老板安排")).toEqual([]);
  expect(isBossTypeKey("bossAssigned:")).toBe(false);
  expect(["bossAssigned", "bossAssigned: ", "bossAssigned:甲"].map(isBossSummaryKey)).toEqual([
    true,
    true,
    false,
  ]);
});

// The first row meets all conditions; each later row breaks one of them, and that alone has to
// give false.
test.each<[string, Partial<AiTaskContract> | undefined, boolean]>([
  ["QNDA", { employeeReadProtocol: "UNIFIED_V1" }, true],
  ["MVR", { employeeReadProtocol: "UNIFIED_V1" }, false],
  ["QNDA", { employeeReadProtocol: "UNIFIED_V1", taskCategoryProfile: "RENKA_V1" }, false],
  ["QNDA", { employeeReadProtocol: "SNAPSHOT_V1" }, false],
  ["QNDA", undefined, false],
])("named boss types for %s under %o: %s", (provider, contract, expected) => {
  expect(usesNamedBossTypes(provider, contract as AiTaskContract)).toBe(expected);
});

test("a key leads to its filter, and a Renka filter back to its key", () => {
  expect(categoryFilter("bossAssigned:清库存", false).subType).toBe("清库存");
  expect(categoryFilter("rkA", true).subType).toBe("A类客户回访");
  expect(categoryFilter("rkA", false).type).toBeUndefined();
  // "toString" exists on every object by inheritance, so this fails if the Renka lookup accepts
  // more than own keys.
  expect(categoryFilter("toString", true).type).toBeUndefined();
  expect(renkaKey("customer_service_followup", "A类客户回访")).toBe("rkA");
  expect(renkaKey("new_customer_profile")).toBe("rkNew");
  // The type alone is not enough: "rkPurchase" also has a sub-type, which is absent here.
  expect(renkaKey("customer_purchase_order")).toBe("all");
});

test.each([
  ["all", ["all", "bossAssigned:乙", "bossAssigned:甲", "repurchase"]],
  ["invite", ["all", "bossAssigned:乙", "bossAssigned:甲", "invite", "repurchase"]],
  ["arrears", ["all", "bossAssigned:乙", "bossAssigned:甲", "repurchase", "arrears"]],
])("the segments keep their order and leave out what is empty, under %s", (selected, keys) => {
  // "rkA" has 7 tasks but never shows, because the order is built from `CATEGORIES` and the boss
  // keys. The arrears have 4 and still need to be selected.
  const counts = { arrears: 4, repurchase: 1, "bossAssigned:乙": 1, "bossAssigned:甲": 2, rkA: 7 };
  const options = Object.entries({ ...counts, invite: 0, all: undefined }).map(([key, count]) => ({
    key,
    title: key,
    count,
  }));
  expect(visibleSegmentOptions(options, selected).map(({ key }) => key)).toEqual(keys);
});

// The view spans 100 to 300. A segment at 280 with width 50 ends at 330, so the offset becomes 330
// - 200 = 130; one 250 wide cannot fit and is shown from its start.
test.each([
  [{ x: 120, width: 50 }, 100],
  [{ x: 40, width: 50 }, 40],
  [{ x: 280, width: 50 }, 130],
  [{ x: 280, width: 250 }, 280],
])("a segment at %o comes into view at %i", (segment, offset) => {
  expect(offsetShowing(segment, { x: 100, width: 200 })).toBe(offset);
});

test("a tier belongs to the revisits, and pressing it again selects them all", () => {
  const onSelect = vi.fn();
  // `newCustomer` and `C` are missing on purpose: their buttons show the title alone, while
  // `dormant` with 0 is still spoken.
  const counts = { revisit: 5, dormant: 0, A: 2, B: 3 };
  render(<RenkaTaskCategories selected="rkB" total={5} counts={counts} onSelect={onSelect} />);

  const button = (name: string) => screen.getByRole("button", { name });
  expect(button("客户回访，5项").ariaSelected).toBe("true");
  expect(button("沉睡激活，0项").ariaSelected).toBe("false");
  expect(button("新客挖需").textContent).toBe("新客挖需");
  expect(button("A 类回访").textContent).toBe("A 类回访 2");
  expect(button("C 类拿货后回访").textContent).toBe("C 类拿货后回访");
  fireEvent.click(button("A 类回访"));
  fireEvent.click(button("B 类回访"));
  expect(onSelect.mock.calls).toEqual([["rkA"], ["rkRevisit"]]);
});
