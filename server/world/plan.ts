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

// What the task plan adds to the shared state of tasks: today's batch, and the follow-ups.

export interface Followup {
  waitingType: string;
  nextCheckAt: string;
  lastAction: { label: string; note: string; occurredAt: string };
  newProgress?: string;
  /** The task's source has changed: no action is allowed until somebody has checked the change. */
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
  /** False if this employee doesn't get the plan view. */
  offered: boolean;
  defaultView: "OLD" | "NEW";
  batch?: Batch;
}

/** A batch takes this many new tasks of each type, besides those that are due or urgent. */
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

/** Changes a task as the server does by itself, which outdates the revision that a phone has. */
export function moveOn(world: World, task: Task, change: PlanMarks = {}): void {
  const marks = marksOf(world, task);
  Object.assign(marks, change, { moves: (marks.moves ?? 0) + 1 });
  taskChanged(world, task);
}

/** Rises with every write on the task, through either view, and with every `moveOn`. */
export const subjectRevisionOf = (world: World, task: Task): string =>
  String(1 + task.effects.length + (marksOf(world, task).moves ?? 0));

/** The revision of the task's plan item. A write has to name both revisions. */
export const itemRevisionOf = (world: World, task: Task): string =>
  `item-${subjectRevisionOf(world, task)}`;

/** Rises with every change of any of the employee's tasks: the lists' revision, and the event id. */
export const planRevisionOf = (world: World, staffId: number): string =>
  String(Object.values(deskOf(world, staffId).versions).reduce((sum, one) => sum + one));

/** A rule card has a plan task for each of its stages; the first is the card's own. */
export function planRefsOf(task: Task): string[] {
  const { nodes } = isFields(task.card.purchaseFollowup)
    ? task.card.purchaseFollowup
    : ({} as Fields);
  if (!Array.isArray(nodes) || nodes.length === 0) return [taskRefOf(task)];
  return nodes.map((node) => String(node.planTaskRef));
}

export const findPlanTask = (world: World, staffId: number, ref: string): Task | undefined =>
  deskOf(world, staffId).tasks.find((task) => planRefsOf(task).includes(ref));

/** Whether a task can still be acted on: a visit's follow-up goes on after its card is done. */
export const isAlive = (task: Task): boolean => isOpen(task) || isRuleTask(task);

export function followupStatus(world: World, followup: Followup) {
  if (followup.revalidationReason) return "REVALIDATION_REQUIRED";
  const isDue = dayOf(Date.parse(followup.nextCheckAt)) <= dayOf(world.now());
  return isDue || followup.newProgress ? "ACTION_REQUIRED" : "WAITING";
}

/** Made when first asked for on a day. Tasks that come later are listed under the other tasks. */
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

/** Whether the task is in today's list. Saving a follow-up takes it off. */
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
