import { dayOf } from "../businessTime";
import { type Fields, isFields } from "../call";
import { worldPart } from "./part";
import { sampleMarks } from "./samplePlan";
import {
  deskOf,
  holderOf,
  isOpen,
  isRuleTask,
  openTasks,
  type Task,
  taskChanged,
  taskRefOf,
} from "./tasks";
import type { World } from "./world";

/** What the task plan adds to the one state of tasks: today's batch, and the follow-ups. */

export interface Followup {
  waitingType: string;
  nextCheckAt: string;
  lastAction: { label: string; note: string; occurredAt: string };
  newProgress?: string;
  /** The task's source has changed: nothing may be done until that is looked at. */
  revalidationReason?: string;
  /** What the AI has read from the chat and the employee hasn't confirmed yet. */
  proposal?: {
    kind: "PROGRESS" | "APPOINTMENT";
    proposalId: string;
    summary: string;
    evidenceRefs: { label: string }[];
    suggestedNextCheckAt?: string;
  };
}

/** What the plan knows of one task. */
export interface PlanMarks {
  followup?: Followup;
  /** The day on which the employee last put it off. */
  followedOn?: string;
  /** It can be completed, but not put off. */
  urgent?: boolean;
  /** How often the server itself has changed it. */
  moves?: number;
}

interface Batch {
  day: string;
  status: "READY" | "PARTIAL";
  taskIds: number[];
}

export interface Plan {
  /** False takes the plan view away from this employee. */
  offered: boolean;
  defaultView: "OLD" | "NEW";
  batch?: Batch;
}

/** A batch takes this many new tasks of each type, beside what is due or urgent. */
const PER_TYPE = 2;

const stateOf = worldPart((sample) => ({
  plans: new Map<number, Plan>(),
  marks: new Map<number, PlanMarks>(),
  madeAt: sample.now(),
}));

export function planOf(world: World, staffId: number): Plan {
  const { plans } = stateOf(world);
  const plan = plans.get(staffId) ?? { offered: true, defaultView: "OLD" };
  plans.set(staffId, plan);
  return plan;
}

export const changePlan = (world: World, phoneSn: string, change: Partial<Plan>): Plan =>
  Object.assign(planOf(world, holderOf(world, phoneSn)), change);

export function marksOf(world: World, task: Task): PlanMarks {
  const { marks, madeAt } = stateOf(world);
  const own = marks.get(task.id) ?? sampleMarks(task.card.taskTitle, madeAt) ?? {};
  marks.set(task.id, own);
  return own;
}

/** The server changes a task by itself: the revision that a phone holds is outdated. */
export function moveOn(world: World, task: Task, change: PlanMarks = {}): void {
  const marks = marksOf(world, task);
  Object.assign(marks, change, { moves: (marks.moves ?? 0) + 1 });
  taskChanged(world, task);
}

/** Rises with every write on the task, through whichever view. */
export const subjectRevisionOf = (world: World, task: Task): string =>
  String(1 + task.effects.length + (marksOf(world, task).moves ?? 0));

/** The same of its place in the plan. A write names both. */
export const itemRevisionOf = (world: World, task: Task): string =>
  `item-${subjectRevisionOf(world, task)}`;

/** Rises with every change of any of the employee's tasks: the lists' revision, and the event id. */
export const planRevisionOf = (world: World, staffId: number): string =>
  String(Object.values(deskOf(world, staffId).versions).reduce((sum, one) => sum + one));

/** A rule card is a plan task for each of its stages; its own is the first. */
export function planRefsOf(task: Task): string[] {
  const { nodes } = isFields(task.card.purchaseFollowup)
    ? task.card.purchaseFollowup
    : ({} as Fields);
  if (!Array.isArray(nodes) || nodes.length === 0) return [taskRefOf(task)];
  return nodes.map((node) => String(node.planTaskRef));
}

export const findPlanTask = (world: World, staffId: number, ref: string): Task | undefined =>
  deskOf(world, staffId).tasks.find((task) => planRefsOf(task).includes(ref));

/** A visit's follow-up goes on after its card is done. */
export const isAlive = (task: Task): boolean => isOpen(task) || isRuleTask(task);

export function followupStatus(world: World, followup: Followup) {
  if (followup.revalidationReason) return "REVALIDATION_REQUIRED";
  const isDue = dayOf(Date.parse(followup.nextCheckAt)) <= dayOf(world.now());
  return isDue || followup.newProgress ? "ACTION_REQUIRED" : "WAITING";
}

/** Made when it is first asked for on a day; tasks that come later wait under the other tasks. */
export function batchOf(world: World, staffId: number): Batch {
  const plan = planOf(world, staffId);
  const day = dayOf(world.now());
  if (plan.batch?.day !== day) {
    plan.batch = { day, status: "READY", taskIds: chooseBatch(world, staffId) };
  }
  return plan.batch;
}

function chooseBatch(world: World, staffId: number): number[] {
  const taken = new Map<string, number>();
  const belongs = (task: Task) => {
    const { followup, urgent } = marksOf(world, task);
    if (followup) return followupStatus(world, followup) === "ACTION_REQUIRED";
    if (urgent) return true;
    const type = isRuleTask(task) ? "rule" : task.taskType;
    taken.set(type, (taken.get(type) ?? 0) + 1);
    return Number(taken.get(type)) <= PER_TYPE;
  };
  return openTasks(world, staffId)
    .filter(belongs)
    .map((task) => task.id);
}

/** Puts a task into today's batch. */
export function arrangeToday(world: World, task: Task): Task {
  const { taskIds } = batchOf(world, task.staffId);
  if (!taskIds.includes(task.id)) taskIds.push(task.id);
  taskChanged(world, task);
  return task;
}

const isFollowedToday = (world: World, task: Task) =>
  marksOf(world, task).followedOn === dayOf(world.now());

/** It stands in today's list, which a follow-up takes it out of. */
export const isForToday = (world: World, task: Task): boolean =>
  batchOf(world, task.staffId).taskIds.includes(task.id) && !isFollowedToday(world, task);

export function planTasks(world: World, staffId: number, view: "today" | "tracking" | "other") {
  const { tasks, contract } = deskOf(world, staffId);
  const isTracked = (task: Task) => !!marksOf(world, task).followup;
  if (view === "tracking") return tasks.filter(isTracked).filter(isAlive);
  const open = openTasks(world, staffId);
  if (view === "today") return open.filter((task) => isForToday(world, task));
  // The Renka profile has no tracking view.
  return open.filter(
    (task) => !isForToday(world, task) && (!!contract.taskCategoryProfile || !isTracked(task)),
  );
}

export function summaryOf(world: World, staffId: number) {
  const { day, taskIds } = batchOf(world, staffId);
  const { tasks } = deskOf(world, staffId);
  const isClosed = (task: Task) =>
    task.completedAt !== undefined && dayOf(task.completedAt) === day;
  const handled = tasks.filter((task) => isClosed(task) || isFollowedToday(world, task));
  const ofBatch = handled.filter((task) => taskIds.includes(task.id));
  const closedCount = ofBatch.filter(isClosed).length;
  const pendingCount = planTasks(world, staffId, "today").length;
  return {
    effectiveCount: ofBatch.length + pendingCount,
    closedCount,
    followedCount: ofBatch.length - closedCount,
    pendingCount,
    handledCount: ofBatch.length,
    extraHandledCount: handled.length - ofBatch.length,
  };
}
