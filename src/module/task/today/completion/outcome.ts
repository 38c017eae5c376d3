import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import type { TaskListStore } from "../TaskListStore";
import { isVersionConflict } from "./completionReceipts";

/**
 * "completed": the server has confirmed it. "refreshed": the server has refused it because the task
 * changed, and the list was loaded anew. "ignored": there is nothing to tell, or nobody to tell it.
 */
export type CompletionOutcome = "completed" | "refreshed" | "ignored";

export const outdatedTask = () => new Error("任务版本已失效，请刷新后重试");

/** Counts a completion and how it ended. */
export async function counted<T>(completion: () => Promise<T>): Promise<T> {
  const operation = trackResultUse(UsageFeature.TASK_COMPLETE);
  try {
    const result = await completion();
    trackResult(UsageFeature.TASK_COMPLETE, operation, true);
    return result;
  } catch (failure) {
    trackResult(UsageFeature.TASK_COMPLETE, operation, false);
    throw failure;
  }
}

/** A version conflict isn't a failure for the employee, who gets the new list. */
export async function refreshAfter(failure: unknown, list: TaskListStore): Promise<"refreshed"> {
  if (!isVersionConflict(failure)) throw failure;
  list.suspendSnapshotView();
  await list.reload();
  return "refreshed";
}
