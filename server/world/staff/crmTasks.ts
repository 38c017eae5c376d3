/*
 * Works out tasks on demand instead of storing them: tasksOn applies the measure of each rule to
 * the standing of each member on the day. Only the rest days and the urges are kept with the
 * world. Urges refer to a task by its id, so the id is built from the day, rule and member and
 * comes out the same each time.
 */
import { dayOf, dayStart } from "../../businessTime";
import { factsOf, termsOf } from "../crm/facts";
import { newOpportunities, type Progress, type Standing, standingsOf } from "../crm/goals";
import { scatter } from "../crm/sampleDays";
import { select, type Whose } from "../crm/select";
import { worldPart } from "../part";
import type { Staff } from "../people";
import type { World } from "../world";
import { daysAgo, oneDay } from "./standards";

// The CRM's tasks, one for each day, rule and member; not those of the work phone's task tab.

export const crmTasksOf = worldPart((sample) => ({
  /** Days on which the market is closed and nobody has a task. */
  restDays: [daysAgo(sample, 3)],
  urges: [] as { taskId: string; urgedBy: number }[],
}));

type Measure = (world: World, day: string, standing: Standing) => Progress;

/**
 * A day without new opportunities gives a target of 0, and tasksOn then drops the task.
 */
const newOpportunitiesReached: Measure = (world, day, { staff }) => {
  const made = newOpportunities(world, oneDay(day), new Set([staff.staffId]));
  return { done: made.filter(({ hasContact }) => hasContact).length, target: made.length };
};

/** Everybody should serve one customer a day. */
const customersServed: Measure = (world, day, { staff }) => {
  const own = { period: oneDay(day), whose: new Set([staff.staffId]) };
  const followed = select(factsOf(world).followUps, own);
  const served = followed.filter(({ customerId }) => customerId !== undefined);
  // The target grows with the work done: three follow-ups give 3 of 3, none gives 0 of 1.
  return { done: served.length, target: Math.max(served.length, 1) };
};

/** Made-up figures for work of which the sample company keeps no records. */
const upTo =
  (most: number): Measure =>
  (_world, day, { staff }) => {
    // The seed depends only on the day and the member, so asking again starts from the same
    // number.
    const seed = Math.floor(dayStart(day) / 3_600_000) + staff.staffId;
    // The target lies between 1 and `most`, and the work done never exceeds it. With `most` 4, a
    // scatter of 6 gives a target of 1 + 2 = 3, and then 9 gives 9 % 4 = 1 done.
    const target = 1 + (scatter(seed, most) % most);
    return { done: scatter(seed, most + 1) % (target + 1), target };
  };

/**
 * The ids become part of each taskId, so changing one cuts existing urges off from their tasks.
 */
export const TASK_RULES: { id: number; type: string; name: string; measure: Measure }[] = [
  { id: 1, type: "商机任务", name: "当日商机", measure: newOpportunitiesReached },
  { id: 2, type: "商机任务", name: "深度跟进", measure: (_world, _day, { deep }) => deep },
  { id: 8, type: "商机任务", name: "逾期跟进", measure: upTo(8) },
  { id: 6, type: "客户任务", name: "扫码到店", measure: upTo(6) },
  { id: 10, type: "客户任务", name: "老客回访", measure: customersServed },
  { id: 11, type: "市场任务", name: "巡店", measure: upTo(4) },
];

export interface CrmTask {
  taskId: string;
  ruleId: number;
  staff: Staff;
  itemNum: number;
  finishItemNum: number;
}

export const isFinished = (task: CrmTask): boolean => task.finishItemNum >= task.itemNum;

/**
 * Relies on the id starting with a ten-character day: `2026-03-05-10-7` gives `2026-03-05`.
 */
export const dayOfTask = (taskId: string): string => taskId.slice(0, 10);

export function tasksOn(world: World, day: string, whose: Whose): CrmTask[] {
  // Days can be compared as text because year, month and day stand in that order with leading
  // zeros.
  if (day > dayOf(world.now()) || crmTasksOf(world).restDays.includes(day)) return [];
  const standings = standingsOf(world, oneDay(day), whose).filter(
    ({ staff }) => termsOf(world, staff.staffId).enterDay <= day,
  );
  return TASK_RULES.flatMap(({ id, measure }) =>
    standings.map((standing) => {
      const { staff } = standing;
      const { done, target } = measure(world, day, standing);
      const taskId = `${day}-${id}-${staff.staffId}`;
      return { taskId, ruleId: id, staff, itemNum: target, finishItemNum: Math.min(done, target) };
    }),
  ).filter(({ itemNum }) => itemNum > 0);
}
