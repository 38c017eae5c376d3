import type { SentPage } from "@/core/list/ReadPlace";
import { refused } from "@/core/log/failure";
import {
  anything,
  asList,
  asNumberOrZero,
  asRows,
  asText,
  asTextOrEmpty,
  count,
  fieldsOf,
  isFilledText,
  isRecord,
  list,
  parse,
  record,
  rule,
  safeCount,
  sentCount,
  where,
} from "@/core/reading/answer";
import type { TaskLoadProof } from "@/core/usage/taskLoadReceipts";
import type { TaskPresentationMode } from "@/session/api/taskContract";
import { type AiTask, isRuleTask } from "../aiTask";
import { isPurchaseFollowup } from "../visitModel/purchaseFollowup";
import {
  type AiTaskSnapshotMeta,
  type AiTaskSnapshotState,
  isDayText,
  isReady,
  isSnapshotState,
  isTaskCategory,
  parseTodaySnapshotMeta,
  systemErrorMeta,
} from "./snapshotMeta";

// The checks of a page of the task list. A plain legacy page only loses rows that aren't records;
// any other is taken whole or not at all.

type Answer = Record<string, unknown>;

const counted = { taskType: asTextOrEmpty, cnt: asNumberOrZero };
const readTypeCounts = asRows({ ...counted, taskTypeName: asText });
const readSubTypeCounts = asRows({ ...counted, subType: asText });
export type TypeCount = ReturnType<typeof readTypeCounts>[number];
export type SubTypeCount = ReturnType<typeof readSubTypeCounts>[number];

export interface TaskPage {
  rows: AiTask[];
  total: number;
  /** Absent for a snapshot without tasks, such as the error state. */
  sent?: SentPage;
  typeCounts: TypeCount[];
  subTypeCounts: SubTypeCount[];
  renkaCategoryCounts?: Answer;
  snapshot?: AiTaskSnapshotMeta;
  businessDate?: string;
  /** Only in a mixed answer, which also lists rule tasks: the state of the ordinary ones. */
  modelState?: AiTaskSnapshotState;
  taskLoadProof?: TaskLoadProof;
}

/** What the view knows when an answer arrives. */
export interface Reader {
  mode: TaskPresentationMode;
  today: string;
  visibleVersion: string | undefined;
  completedLegacyIds: ReadonlySet<unknown>;
  /** In the demo: what was completed there, by its id. Its server forgets that. */
  demoCompleted: ReadonlyMap<unknown, AiTask> | undefined;
}

export function readTaskPage(data: Answer, reader: Reader): TaskPage {
  if (data.mixedSources === true) return acceptMixedSources(data, reader);
  return reader.mode === "LEGACY_QNDA" ? legacyPage(data, reader) : snapshotPage(data, reader);
}

export const KEY_FIELDS = {
  LEGACY_QNDA: "id",
  GOVERNED_MVR: "opportunityId",
  UNIFIED_V1: "taskRef",
} as const;

/** Identifies a task in its list. A rule task has no id except that of its first stage. */
export function taskKey(task: AiTask, mode: TaskPresentationMode): string | undefined {
  return isRuleTask(task) ? `rule:${firstStageRef(task)}` : asText(task[KEY_FIELDS[mode]]);
}

const STAGE_UNCLEAR = "消费回访节点待核实，请刷新";

function firstStageRef({ purchaseFollowup }: AiTask): string {
  if (!isPurchaseFollowup(purchaseFollowup)) {
    throw refused("list[].purchaseFollowup", new Error(STAGE_UNCLEAR));
  }
  return purchaseFollowup.nodes[0].planTaskRef;
}

function legacyPage(data: Answer, reader: Reader): TaskPage {
  const sent = asList((row) => (isRecord(row) ? row : undefined))(data.list);
  const { rows, ahead } = withOwnCompletions(sent, reader);
  return {
    rows,
    total: Math.max(0, totalOf(data) - ahead.length),
    sent: { count: sentCount(sent), total: totalOf(data) },
    ...countsOf(data, reader, ahead),
  };
}

/** The legacy list lags behind: `ahead` are the tasks completed here that it still calls open. */
function withOwnCompletions(sent: AiTask[], { completedLegacyIds }: Reader) {
  const isDone = (task: AiTask) => !isRuleTask(task) && completedLegacyIds.has(task.id);
  return {
    rows: sent.map((task) => (isDone(task) ? { ...task, status: "completed" } : task)),
    ahead: sent.filter((task) => isDone(task) && task.status !== "completed"),
  };
}

/** The counts without the tasks that are done: `ahead`, or all that were completed in the demo. */
function countsOf(data: Answer, { demoCompleted }: Reader, ahead: AiTask[] = []) {
  const done = demoCompleted ? [...demoCompleted.values()] : ahead;
  return {
    typeCounts: withoutTasks(readTypeCounts(data.countByType), done),
    subTypeCounts: withoutTasks(readSubTypeCounts(data.subTypeCounts), done, isOfSubType),
  };
}

/** An inconsistent answer doesn't throw: it becomes the error state, without tasks. */
function snapshotPage(data: Answer, reader: Reader): TaskPage {
  const hasOwnDay = reader.mode === "UNIFIED_V1" && isDayText(data.businessDate);
  const businessDate = hasOwnDay ? String(data.businessDate) : reader.today;
  const { valid, meta } = parseTodaySnapshotMeta(data, businessDate);
  const sent: unknown[] = Array.isArray(data.list) ? data.list : [];
  const hasTasks = meta.snapshotState === "READY_NONEMPTY";
  const empty = { rows: [], total: 0, typeCounts: [], subTypeCounts: [], businessDate };
  const isWhole =
    valid &&
    (hasTasks || sent.length === 0 || refused("snapshotState", false)) &&
    sent.every((row): row is AiTask => isVersionedTask(row, reader));
  if (!isWhole) return { ...empty, snapshot: systemErrorMeta(businessDate) };

  const done = sent.filter((task) => reader.demoCompleted?.has(task.opportunityId));
  const rows = sent.filter((task) => !done.includes(task));
  return {
    ...empty,
    ...passedOn(data),
    rows,
    snapshot: done.length > 0 && rows.length === 0 ? { ...meta, ...DEMO_ALL_DONE } : meta,
    ...(hasTasks && {
      total: Math.max(0, totalOf(data) - done.length),
      sent: { count: sent.length, total: totalOf(data) },
    }),
    ...(isReady(meta.snapshotState) && countsOf(data, reader)),
  };
}

const DEMO_ALL_DONE = {
  snapshotState: "READY_EMPTY",
  reasonCode: "COMPLETED_TODAY",
  reasonMessage: "今日该类任务已处理完成；等待新的业务机会触发",
} as const;

/** Whether a row carries all that its completion has to send back. */
function isVersionedTask(row: unknown, { mode, visibleVersion }: Reader): row is AiTask {
  const task = fieldsOf(row);
  const isSound = {
    category: isTaskCategory(task.category),
    snapshotVersion: isFilledText(task.snapshotVersion),
    ...(mode === "UNIFIED_V1"
      ? {
          taskRef: isFilledText(task.taskRef),
          origin: task.origin === "GOVERNED" || task.origin === "LEGACY_QNDA",
          visibleVersion: task.visibleVersion === visibleVersion,
        }
      : { opportunityId: Number.isFinite(task.opportunityId) }),
  };
  const odd = Object.entries(isSound).find(([, holds]) => !holds);
  return !odd || refused(`list[].${odd[0]}`, false);
}

const mixedShape = where(
  record({
    list: list(anything),
    total: safeCount,
    countByType: list(record({ cnt: count })),
    modelState: rule(isSnapshotState),
    ruleState: where(rule(isSnapshotState), isReady),
  }),
  ({ list: { length }, total }) => total >= length,
  ".total",
);

function acceptMixedSources(data: Answer, reader: Reader): TaskPage {
  const failure = () => new Error("任务来源状态暂不可用，请刷新");
  const { list: tasks, total, modelState } = parse(mixedShape, data, failure);

  const isLegacy = reader.mode === "LEGACY_QNDA";
  const businessDate = reader.mode === "UNIFIED_V1" ? data.businessDate : reader.today;
  if (!isFilledText(businessDate) || (!isLegacy && data.businessDate !== businessDate)) {
    const otherDay = new Error("任务日期已变化，请刷新。如仍出现，请检查手机日期和时间");
    throw refused("businessDate", otherDay);
  }

  const sent = tasks.map((row) => mixedRow(fieldsOf(row), modelState, reader));
  const { rows, ahead } = withOwnCompletions(sent, reader);
  return {
    ...passedOn(data),
    rows,
    total: Math.max(0, total - ahead.length),
    sent: { count: sent.length, total },
    ...countsOf(data, reader, ahead),
    snapshot: isLegacy ? undefined : parseTodaySnapshotMeta(data, businessDate).meta,
    businessDate,
    modelState,
  };
}

function mixedRow(task: AiTask, modelState: AiTaskSnapshotState, reader: Reader): AiTask {
  if (isRuleTask(task)) {
    if (task.planTaskRef !== firstStageRef(task)) {
      throw refused("list[].planTaskRef", new Error(STAGE_UNCLEAR));
    }
  } else if (modelState !== "READY_NONEMPTY") {
    throw refused("modelState", new Error("普通任务来源状态待核实，请刷新"));
  } else if (reader.mode === "LEGACY_QNDA") {
    if (!Number.isFinite(task.id)) {
      throw refused("list[].id", new Error("普通任务身份待核实，请刷新"));
    }
  } else if (!isVersionedTask(task, reader)) {
    throw new Error("普通任务来源版本待核实，请刷新");
  }
  return task;
}

/** Passed on unchecked: whoever uses these fields checks their content. */
const passedOn = ({ renkaCategoryCounts, taskLoadProof }: Answer) => ({
  renkaCategoryCounts: isRecord(renkaCategoryCounts) ? renkaCategoryCounts : undefined,
  taskLoadProof: taskLoadProof as TaskLoadProof | undefined,
});

const totalOf = ({ total }: Answer) => (Number.isFinite(total) ? Number(total) : 0);

const isOfType = (task: AiTask, row: { taskType: string }) => task.taskType === row.taskType;
const isOfSubType = (task: AiTask, row: SubTypeCount) =>
  isOfType(task, row) && task.subType === row.subType;

/** The counts as they are once these tasks have gone. */
export function withoutTasks<Row extends { taskType: string; cnt: number }>(
  counts: Row[],
  tasks: AiTask[],
  belongs: (task: AiTask, row: Row) => boolean = isOfType,
): Row[] {
  return counts.map((row) => {
    const gone = tasks.filter((task) => belongs(task, row)).length;
    return { ...row, cnt: Math.max(0, row.cnt - gone) };
  });
}
