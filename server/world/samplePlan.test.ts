import { expect, it } from "vitest";
import { createBackend } from "../backend";
import { planTasks } from "./plan";
import { allowedActionsOf } from "./planItems";
import { PHONES } from "./sessions";
import { holderOf, isRuleTask } from "./tasks";
import { stagesOf } from "./visitCards";

it("has in today's batch a task that can't be put off, a first visit and a later one", () => {
  const { world } = createBackend();
  const today = planTasks(world, holderOf(world, PHONES.first), "today");
  expect(today.map((task) => allowedActionsOf(world, task))).toContainEqual(["MARK_COMPLETE"]);
  const stages = today.filter(isRuleTask).map((task) => stagesOf(task).map(({ title }) => title));
  expect(stages.sort()).toEqual([["补货回访"], ["首次关怀", "上架反馈"]]);
});
