/*
 * Combines a task, its card and the plan's marks into one item with revisions, permitted actions
 * and follow-up state. The actions are worked out from the task's state on each call, so they
 * change as soon as its marks do. Asking for an item can also write: `marksOf` stores marks for a
 * task that has none, and the tracking view may create the day's batch.
 */
import { dayOf } from "../businessTime";
import {
  followupStatus,
  isAlive,
  isForToday,
  itemRevisionOf,
  marksOf,
  planRefsOf,
  subjectRevisionOf,
} from "./plan";
import { bizDataOf, cardOf } from "./taskCards";
import { isOpen, isRuleTask, TASK_TYPES, type Task, type TaskType } from "./tasks";
import type { World } from "./world";

/**
 * Task types without an entry get no reason, unless a follow-up supplies one.
 */
const WHY_TODAY: Partial<Record<TaskType, string>> = {
  boss_assigned_followup: "老板安排的事，优先处理",
  customer_purchase_order: "客户已经要货，还没有开单",
  unreplied_reminder: "客户在等回复",
  promise_followup: "答应客户的时间到了",
};

/**
 * A rule task stays alive after its card is done, so it can still offer follow-up actions while
 * `sourceStatus` says COMPLETED. A pending revalidation blocks everything.
 */
export function allowedActionsOf(world: World, task: Task): string[] {
  const { followup, urgent } = marksOf(world, task);
  if (!isAlive(task) || followup?.revalidationReason) return [];
  const completion =
    task.taskType === "customer_purchase_order" ? "ORDER_CREATED" : "MARK_COMPLETE";
  const offers = {
    [completion]: !isRuleTask(task),
    FOLLOWUP_SAVE: !urgent,
    REMINDER_CHANGE: !!followup,
    PROGRESS_CONFIRM: followup?.proposal?.kind === "PROGRESS",
    CONFIRM_COMPLETION_ITEM: bizDataOf(task).completionVersion !== undefined,
  };
  // Keeps the order in which `offers` lists its keys.
  return Object.keys(offers).filter((code) => offers[code]);
}

/** A task as the plan hands it out. */
export function planItemOf(world: World, task: Task, view?: string) {
  const { followup } = marksOf(world, task);
  // Compares days, not times: a check due at 18:00 today no longer counts as awaited this morning.
  const isAwaited = !!followup && dayOf(Date.parse(followup.nextCheckAt)) > dayOf(world.now());
  const whyAgain = isAwaited ? "客户有了新进展" : "到了约好再看的日子";
  const reason = followup ? whyAgain : WHY_TODAY[task.taskType];
  // `cardOf` is spread last, so a `taskTitle` of its own replaces the fallback title.
  return {
    planTaskRef: planRefsOf(task)[0],
    card: { taskTitle: task.subType ?? TASK_TYPES[task.taskType].name, ...cardOf(world, task) },
    subjectRevision: subjectRevisionOf(world, task),
    itemRevision: itemRevisionOf(world, task),
    allowedActions: allowedActionsOf(world, task),
    sourceStatus: isOpen(task) ? "ACTIVE" : "COMPLETED",
    origin: "GOVERNED",
    selectionReason: view === "today" && reason ? { text: reason } : undefined,
    todayLinked: view === "tracking" && isOpen(task) && isForToday(world, task),
    followup: followup && {
      ...followup,
      status: followupStatus(world, followup),
      proposalStatus: followup.proposal && "PENDING",
    },
  };
}
