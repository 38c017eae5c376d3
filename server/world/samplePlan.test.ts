/*
 * Checks the first phone's plan in a sample world: the kinds of task in today's batch, and the
 * follow-ups that depend on what friends have said.
 */
import { expect, it } from "vitest";
import { createBackend } from "../backend";
import { planTasks } from "./plan";
import { allowedActionsOf } from "./planItems";
import { PHONES } from "./sessions";
import { holderOf, isRuleTask } from "./tasks";
import { stagesOf } from "./visitCards";
import { createWorld } from "./world";

it("today's batch has a task that can't be put off, a first visit and a later one", () => {
  const { world } = createBackend();
  const today = planTasks(world, holderOf(world, PHONES.first), "today");
  expect(today.map((task) => allowedActionsOf(world, task))).toContainEqual(["MARK_COMPLETE"]);
  const stages = today.filter(isRuleTask).map((task) => stagesOf(task).map(({ title }) => title));
  // Sorting compares the titles as text, so the order of tasks in the batch doesn't matter.
  expect(stages.sort()).toEqual([["补货回访"], ["首次关怀", "上架反馈"]]);
});

it.each(["2026-12-31T00:00:01", "2027-02-01T15:00:00"])(
  "at %s somebody has said what each follow-up quotes",
  (time) => {
    const world = createWorld(() => Date.parse(`${time}+08:00`));
    const followups = planTasks(world, holderOf(world, PHONES.first), "tracking");
    // A story whose words no friend has said gives no task, so its title would be missing here.
    expect(followups.map(({ card }) => card.taskTitle)).toEqual([
      "问问针织开衫卖得怎样",
      "杏色风衣到货后通知",
      "跟进要换码的货",
      "约新客户来看版",
      "确认半裙补单数量",
    ]);
  },
);
