/*
 * One plan with two stages shows that a text already said is left out, within a stage or, for the
 * purchase date, across stages.
 */
import { expect, it } from "vitest";
import { blockTexts } from "./blockTexts";

it("says nothing twice about the stages of a rule card", () => {
  const versions = { expectedRevision: "3", opportunityVersion: "0" };
  const common = { ...versions, materialRequirements: [], purchaseDate: "2026-03-01" };
  const requirements = ["消费回访", "问销量", " 问销量"].map((text) => ({
    requirementRef: text,
    text,
  }));
  // Without a `planName` the default "消费回访" applies. It equals the first title and one
  // requirement, so both are dropped, and " 问销量" is a repeat once trimmed.
  const { planName, stages } = blockTexts({
    groupRef: "g",
    materials: [],
    nodes: [
      { ...common, planTaskRef: "a", title: "消费回访", requirements, note: "问销量" },
      {
        ...common,
        planTaskRef: "b",
        title: "阶段b",
        requirements: [],
        status: "completed",
        note: "走物流",
      },
    ],
  });
  expect(planName).toBe("消费回访");
  expect(stages).toMatchObject([
    { heading: "待回访", purchaseDate: "2026-03-01", requirements: ["问销量"], note: "" },
    { heading: "阶段b · 已完成", purchaseDate: "", note: "走物流" },
  ]);
});
