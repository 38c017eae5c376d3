import { dayOf } from "../businessTime";
import type { Fields } from "../call";
import { worldPart } from "./part";
import { sampleTasks } from "./sampleTasks";
import { deviceOf, PHONES, sessionOf } from "./sessions";
import type { World } from "./world";

// The shared state of all tasks. The AI task view and the task plan are two views of it: what is
// completed in one is gone in the other. A view keeps its own data under the task's `id`.

export const CATEGORIES = ["ACTIVATION", "FULFILLMENT", "REPURCHASE"] as const;
export type Category = (typeof CATEGORIES)[number];

export const TASK_TYPES = {
  boss_assigned_followup: { name: "老板安排", category: "FULFILLMENT" },
  promise_followup: { name: "履约跟进", category: "FULFILLMENT" },
  customer_purchase_order: { name: "拿货开单", category: "FULFILLMENT" },
  unreplied_reminder: { name: "未回复", category: "FULFILLMENT" },
  activation: { name: "新客激活", category: "ACTIVATION" },
  new_customer_profile: { name: "新客挖需", category: "ACTIVATION" },
  repurchase: { name: "复购经营", category: "REPURCHASE" },
  customer_service_followup: { name: "客户回访", category: "REPURCHASE" },
} as const satisfies Record<string, { name: string; category: Category }>;
export type TaskType = keyof typeof TASK_TYPES;

export interface Task {
  /** Goes out as `opportunityId`, and as `id` to a phone in the legacy mode. */
  id: number;
  staffId: number;
  taskType: TaskType;
  subType?: string;
  /** The friend, whose name, picture and numbers the card shows. */
  wxContactId?: string;
  /** The rest of the card: `taskTitle`, `taskReason`, `bizData` … Overrides the friend's fields. */
  card: Fields;
  /** Handed out only under the Renka profile. */
  renkaOnly?: boolean;
  completedAt?: number;
  /** Every write that took effect on it, in order: "complete", "progress" … */
  effects: string[];
}

export type NewTask = Pick<Task, "staffId" | "taskType"> & Partial<Omit<Task, "id">>;

export interface TaskContract {
  schemaVersion: 1;
  mode: "LEGACY_QNDA" | "GOVERNED";
  modeEpoch: string;
  visibleVersion: string;
  transitionState: "UNMANAGED" | "ACTIVE";
  unrepliedReminderEnabled?: false;
  taskCategoryProfile?: "RENKA_V1";
}

/** Why a list is empty although there may be tasks. */
export type EmptyState =
  | "COMPUTING"
  | "BINDING_REFRESH"
  | "SYSTEM_ERROR"
  | "NO_ELIGIBLE"
  | "COMPLETED_TODAY"
  | "SHARED_CAPACITY"
  | "DATA_REVIEW";

/** One employee's tasks and the terms on which they are handed out. */
export interface Desk {
  tasks: Task[];
  contract: TaskContract;
  /** Each rises with every change of a task of its category. */
  versions: Record<Category, number>;
  withheld?: { state: EmptyState; ruleTasksStay: boolean };
}

const FIRST_ID = 510_001;

const CONTRACTS = {
  LEGACY_QNDA: { mode: "LEGACY_QNDA", transitionState: "UNMANAGED" },
  GOVERNED_MVR: { mode: "GOVERNED", transitionState: "UNMANAGED" },
  UNIFIED_V1: { mode: "GOVERNED", transitionState: "ACTIVE" },
} as const;
export type TaskMode = keyof typeof CONTRACTS;

/** Two of the sample phones have different contract terms, to show what the others don't. */
const OTHER_FACES: Record<string, Partial<TaskContract>> = {
  [PHONES.secondSeller]: CONTRACTS.UNIFIED_V1,
  [PHONES.thirdSeller]: { taskCategoryProfile: "RENKA_V1" },
};

const stateOf = worldPart((sample) => {
  const tasks = sampleTasks(sample).map(made);
  const desks = new Map<number, Desk>();
  for (const { staffId } of sample.staff) {
    const device = sample.devices.find((one) => one.staffId === staffId);
    const mode = device?.providerType === "QNDA" ? "LEGACY_QNDA" : "GOVERNED_MVR";
    const terms = { ...CONTRACTS[mode], ...OTHER_FACES[device?.phoneSn ?? ""] };
    desks.set(staffId, {
      tasks: tasks.filter((one) => one.staffId === staffId),
      contract: { schemaVersion: 1, ...terms, modeEpoch: "7", visibleVersion: "1" },
      versions: { ACTIVATION: 1, FULFILLMENT: 2, REPURCHASE: 3 },
    });
  }
  return { desks, issued: tasks.length };
});

function made(task: NewTask, issued: number): Task {
  return { card: {}, effects: [], ...structuredClone(task), id: FIRST_ID + issued };
}

export function deskOf(world: World, staffId: number): Desk {
  const desk = stateOf(world).desks.get(staffId);
  if (!desk) throw new Error(`No staff member ${staffId}`);
  return desk;
}

/** The staff id of whoever is logged in on a work phone, else of whoever it is registered for. */
export const holderOf = (world: World, phoneSn: string): number =>
  sessionOf(world, phoneSn)?.staff.staffId ?? deviceOf(world, phoneSn).staffId;

export function modeOf({ contract }: Desk): TaskMode {
  if (contract.transitionState !== "UNMANAGED") return "UNIFIED_V1";
  return contract.mode === "LEGACY_QNDA" ? "LEGACY_QNDA" : "GOVERNED_MVR";
}

export const categoryOf = (task: Task): Category => TASK_TYPES[task.taskType].category;
export const isOpen = (task: Task): boolean => task.completedAt === undefined;
export const isRuleTask = (task: Task): boolean => task.card.generationMode === "RULE";
export const taskRefOf = (task: Task): string => `task:${task.id}`;

/** What the employee has to do under the current contract, in the order of the lists. */
export function openTasks(world: World, staffId: number): Task[] {
  const { tasks, contract } = deskOf(world, staffId);
  return tasks
    .filter(isOpen)
    .filter((one) => !one.renkaOnly || contract.taskCategoryProfile === "RENKA_V1")
    .filter(
      (one) => one.taskType !== "unreplied_reminder" || contract.unrepliedReminderEnabled !== false,
    );
}

/** Finds open and completed tasks. The id may be a number or a string. */
export const findTask = (world: World, staffId: number, id: unknown): Task | undefined =>
  deskOf(world, staffId).tasks.find((one) => String(one.id) === String(id));

/** Such as "20260305-7": a new day outdates every version. */
export const snapshotVersionOf = (world: World, desk: Desk, category: Category): string =>
  `${dayOf(world.now()).replaceAll("-", "")}-${desk.versions[category]}`;

/** Call this after every change of a task. `effect` records a write by the employee. */
export function taskChanged(world: World, task: Task, effect?: string): void {
  if (effect) task.effects.push(effect);
  deskOf(world, task.staffId).versions[categoryOf(task)] += 1;
}

/** Adds a task at the top of the list. */
export function addTask(world: World, task: NewTask): Task {
  const added = made(task, stateOf(world).issued++);
  deskOf(world, task.staffId).tasks.unshift(added);
  taskChanged(world, added);
  return added;
}

/** The server withdraws a task; it doesn't count as completed. */
export function removeTask(world: World, task: Task): void {
  const desk = deskOf(world, task.staffId);
  desk.tasks = desk.tasks.filter((one) => one !== task);
  taskChanged(world, task);
}

/** Checks nothing: handlers refuse first, and a second completion shows as a second effect. */
export function completeTask(world: World, task: Task): void {
  task.completedAt ??= world.now();
  taskChanged(world, task, "complete");
}

export function removeAllTasks(world: World, phoneSn: string): void {
  for (const task of deskOf(world, holderOf(world, phoneSn)).tasks) removeTask(world, task);
}

/** Publishes a contract: what was shown under the earlier one is outdated. */
export function changeContract(world: World, phoneSn: string, change: Partial<TaskContract> = {}) {
  const desk = deskOf(world, holderOf(world, phoneSn));
  const visibleVersion = String(Number(desk.contract.visibleVersion) + 1);
  desk.contract = { ...desk.contract, visibleVersion, ...change };
}

/**
 * Gives the phone's employee a task contract of this mode. With "UNIFIED_V1", the Quenda phone
 * lists boss tasks by their own types.
 */
export function setTaskMode(world: World, phoneSn: string, mode: TaskMode): void {
  const { modeEpoch } = deskOf(world, holderOf(world, phoneSn)).contract;
  changeContract(world, phoneSn, { ...CONTRACTS[mode], modeEpoch: String(Number(modeEpoch) + 1) });
}

export const giveRenkaProfile = (world: World, phoneSn: string): void =>
  changeContract(world, phoneSn, { taskCategoryProfile: "RENKA_V1" });

/** The AI task view gets this state instead of its tasks; with `undefined` it gets them again. */
export function withholdTasks(
  world: World,
  phoneSn: string,
  state: EmptyState | undefined,
  { ruleTasksStay = false } = {},
): void {
  const desk = deskOf(world, holderOf(world, phoneSn));
  desk.withheld = state && { state, ruleTasksStay };
  for (const category of CATEGORIES) desk.versions[category] += 1;
}
