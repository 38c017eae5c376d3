import { dayOf } from "../businessTime";
import type { Fields } from "../call";
import { worldPart } from "./part";
import { sampleTasks } from "./sampleTasks";
import { deviceOf, PHONES, sessionOf } from "./sessions";
import type { World } from "./world";

/**
 * The one state of all tasks. The AI task view and the task plan are two views of it: what is
 * completed in one is gone in the other. A view keeps what is its own under the task's `id`.
 */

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
  /** The rest of the card: `taskTitle`, `taskReason`, `bizData` … It wins over the friend's. */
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

/** Two phones of the samples show what the others don't. */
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

/** Who is logged in on a work phone, else whom it was registered for. */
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

/** What the employee has to do under the present contract, in the order of the lists. */
export function openTasks(world: World, staffId: number): Task[] {
  const { tasks, contract } = deskOf(world, staffId);
  return tasks
    .filter(isOpen)
    .filter((one) => !one.renkaOnly || contract.taskCategoryProfile === "RENKA_V1")
    .filter(
      (one) => one.taskType !== "unreplied_reminder" || contract.unrepliedReminderEnabled !== false,
    );
}

/** Open or not. An id arrives as a number or as its text. */
export const findTask = (world: World, staffId: number, id: unknown): Task | undefined =>
  deskOf(world, staffId).tasks.find((one) => String(one.id) === String(id));

/** Such as "20260305-7": a new day outdates every version. */
export const snapshotVersionOf = (world: World, desk: Desk, category: Category): string =>
  `${dayOf(world.now()).replaceAll("-", "")}-${desk.versions[category]}`;

/** After every change of a task. A write of the employee's names its effect, which is counted. */
export function taskChanged(world: World, task: Task, effect?: string): void {
  if (effect) task.effects.push(effect);
  deskOf(world, task.staffId).versions[categoryOf(task)] += 1;
}

/** The newest task stands first. */
export function addTask(world: World, task: NewTask): Task {
  const added = made(task, stateOf(world).issued++);
  deskOf(world, task.staffId).tasks.unshift(added);
  taskChanged(world, added);
  return added;
}

/** The server takes a task away that nobody has completed. */
export function removeTask(world: World, task: Task): void {
  const desk = deskOf(world, task.staffId);
  desk.tasks = desk.tasks.filter((one) => one !== task);
  taskChanged(world, task);
}

/** It asks nothing: a handler refuses first, and a second completion shows as a second effect. */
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

/** Boss tasks have named types on the Quenda phone in "UNIFIED_V1". */
export function setTaskMode(world: World, phoneSn: string, mode: TaskMode): void {
  const { modeEpoch } = deskOf(world, holderOf(world, phoneSn)).contract;
  changeContract(world, phoneSn, { ...CONTRACTS[mode], modeEpoch: String(Number(modeEpoch) + 1) });
}

export const giveRenkaProfile = (world: World, phoneSn: string): void =>
  changeContract(world, phoneSn, { taskCategoryProfile: "RENKA_V1" });

/** The AI task view gets this state in place of its tasks; without one it gets them again. */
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
