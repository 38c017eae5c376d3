/*
 * Turns the head of a snapshot answer into checked metadata, or into one fixed error state. The
 * parser tests day, state, reason, transition and version in that order, and the first that fails
 * is logged and ends the reading. Callers therefore get a usable `meta` either way and learn from
 * `valid` whether it came from the answer. The small guards are shared with the code that reads
 * rows and versions.
 */
import { refused } from "@/core/log/failure";
import { isFilledText, isPositiveWhole, isRecord } from "@/core/reading/answer";
import { AI_TASK_CATEGORIES } from "@/session/api/taskContract";
import type { AiTaskCategory } from "../aiTask";
import { CATEGORIES } from "../categories/categories";

// Each day the server computes a snapshot of the employee's tasks, with a version by category.

const STATES = ["COMPUTING", "READY_NONEMPTY", "READY_EMPTY", "SYSTEM_ERROR"] as const;
export type AiTaskSnapshotState = (typeof STATES)[number];

const EMPTY_REASONS = ["NO_ELIGIBLE", "COMPLETED_TODAY", "SHARED_CAPACITY", "DATA_REVIEW"] as const;
type ReasonCode = (typeof EMPTY_REASONS)[number] | "SYSTEM_ERROR";

export interface AiTaskSnapshotMeta {
  businessDate: string;
  snapshotVersion: string | null;
  snapshotState: AiTaskSnapshotState;
  reasonCode: ReasonCode | null;
  reasonMessage: string | null;
  transitionCode?: "BINDING_REFRESH" | null;
  completedTodayCount?: number;
  completedInFilterCount?: number;
}

/**
 * The reasons allowed in each state. An empty snapshot has to give one; null stands for "no
 * reason" and is a permitted value while computing or with tasks.
 */
const REASONS: Record<AiTaskSnapshotState, readonly (ReasonCode | null)[]> = {
  COMPUTING: [null],
  READY_NONEMPTY: [null],
  READY_EMPTY: EMPTY_REASONS,
  SYSTEM_ERROR: ["SYSTEM_ERROR"],
};

export const categoryForTaskType = (taskType?: string): AiTaskCategory | undefined =>
  CATEGORIES.find(({ type }) => type === taskType)?.snapshot;

export const isTaskCategory = (value: unknown): value is AiTaskCategory =>
  AI_TASK_CATEGORIES.some((one) => one === value);

export const isSnapshotState = (value: unknown): value is AiTaskSnapshotState =>
  STATES.some((one) => one === value);

export const isReady = (state: AiTaskSnapshotState): boolean =>
  state === "READY_NONEMPTY" || state === "READY_EMPTY";

/**
 * Tests the shape only: "2026-99-99" passes.
 */
export const isDayText = (value: unknown): value is string =>
  typeof value === "string" && /^\d{4}-\d\d-\d\d$/.test(value);

export const systemErrorMeta = (businessDate: string): AiTaskSnapshotMeta => ({
  businessDate,
  snapshotVersion: null,
  snapshotState: "SYSTEM_ERROR",
  reasonCode: "SYSTEM_ERROR",
  reasonMessage: "今日任务暂未生成完成",
});

/** An answer of another day, or one that contradicts itself, gives the system-error meta. */
export function parseTodaySnapshotMeta(
  data: unknown,
  businessDate: string,
): { valid: boolean; meta: AiTaskSnapshotMeta } {
  const invalid = { valid: false, meta: systemErrorMeta(businessDate) };
  if (!isRecord(data) || data.businessDate !== businessDate) {
    return refused("businessDate", invalid);
  }
  const { snapshotState } = data;
  if (!isSnapshotState(snapshotState)) return refused("snapshotState", invalid);

  // A missing reason counts as null. `find` then returns null for a permitted null and undefined
  // for no match, so the next line must compare with undefined; a test for falsy values would
  // refuse every snapshot that has tasks.
  const reasonCode = REASONS[snapshotState].find((one) => one === (data.reasonCode ?? null));
  if (reasonCode === undefined) return refused("reasonCode", invalid);
  const isRebinding = data.transitionCode === "BINDING_REFRESH" && snapshotState === "COMPUTING";
  // The loose comparison lets both null and undefined through. Any other code is refused, and so
  // is a rebinding outside COMPUTING.
  if (data.transitionCode != null && !isRebinding) return refused("transitionCode", invalid);
  const snapshotVersion = textOrNull(data.snapshotVersion);
  // A ready snapshot needs its version, whereas one still being computed may come with null.
  if (isReady(snapshotState) && !snapshotVersion) return refused("snapshotVersion", invalid);

  const meta: AiTaskSnapshotMeta = {
    businessDate,
    snapshotVersion,
    snapshotState,
    reasonCode,
    reasonMessage: textOrNull(data.reasonMessage),
    transitionCode: isRebinding ? "BINDING_REFRESH" : null,
    ...(reasonCode === "COMPLETED_TODAY" && completedCounts(data)),
  };
  return { valid: true, meta };
}

const textOrNull = (value: unknown) => (isFilledText(value) ? value : null);

function completedCounts({ completedTodayCount, completedInFilterCount }: Record<string, unknown>) {
  // Odd counts never make the answer invalid, they are just left out. Without a sound count for
  // the day, the filter's count goes too, having nothing to be compared with.
  if (!isPositiveWhole(completedTodayCount)) return {};
  const isPart =
    isPositiveWhole(completedInFilterCount) && completedInFilterCount <= completedTodayCount;
  return { completedTodayCount, ...(isPart && { completedInFilterCount }) };
}
