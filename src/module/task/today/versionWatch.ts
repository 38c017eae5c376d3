import { isRecord } from "@/core/reading/answer";
import { getAiTaskContext, getAiTaskSnapshotVersions } from "@/session/api/bff/tasks";
import { AI_TASK_CATEGORIES, parseAiTaskContract } from "@/session/api/taskContract";
import type { AiTaskCategory } from "../aiTask";
import { changedCategories, invalidVersions, readVersions } from "./knownVersions";
import { isDayText } from "./snapshotMeta";
import type { TaskListStore } from "./TaskListStore";

/** How a list follows the server: each tick asks for the versions, and reloads only when due. */

/** A GOVERNED_MVR list of this age is loaded anew although no version has moved. */
export const AI_TASK_VIEW_REFRESH_MS = 60_000;

/** Gives the categories whose version has moved. Each move is told once, and makes a reload owed. */
export async function checkSnapshotVersions(list: TaskListStore): Promise<AiTaskCategory[]> {
  if (list.mode === "LEGACY_QNDA") return [];
  const isUnified = list.mode === "UNIFIED_V1";
  const { sessionId } = list.options;
  if (isUnified) {
    const { data: contract } = await getAiTaskContext(sessionId);
    if (list.disposed || list.meetsOtherContract(contract)) return [];
  }

  const generation = list.generation();
  const answer = await getAiTaskSnapshotVersions(sessionId);
  if (list.disposed || generation.late) return [];
  const { businessDate, versions, taskContract } = isRecord(answer?.data) ? answer.data : {};
  const isOfToday = isUnified ? isDayText(businessDate) : businessDate === list.businessDate;
  if (!isOfToday || !isRecord(versions)) throw invalidVersions();
  if (isUnified && list.meetsOtherContract(parseAiTaskContract(taskContract))) return [];

  const seen = readVersions(versions, isUnified);
  const changed =
    isUnified && list.viewBusinessDate !== businessDate
      ? [...AI_TASK_CATEGORIES]
      : changedCategories(list.snapshotVersions, seen);
  const isSameDay = list.currentSnapshot?.businessDate === businessDate;
  list.snapshotVersions = { ...(isSameDay && list.snapshotVersions), ...seen };
  if (changed.length > 0) list.snapshotRefreshNeeded = true;
  return changed;
}

/**
 * One tick. It rejects while the check fails or the list can't be shown, so that the poller backs
 * off; a failed check doesn't keep an owed reload from running.
 */
export async function refreshSnapshotView(list: TaskListStore, force: boolean): Promise<void> {
  if (list.mode === "LEGACY_QNDA" || list.disposed) return;
  const generation = list.generation();
  if (force && list.mode === "GOVERNED_MVR") return reloadView(list);

  const check = checkSnapshotVersions(list);
  const changed = await check.catch(() => []);
  if (changed.length === 0 && generation.late) return;
  if (changed.length > 0 || isReloadDue(list)) await reloadView(list);
  await check;
}

function isReloadDue(list: TaskListStore): boolean {
  // A second reload would drop the running one, and on a slow network none would ever arrive.
  if (list.mode === "UNIFIED_V1") return list.snapshotRefreshNeeded && !list.isReloading;
  const age = Date.now() - (list.lastSnapshotRefreshTime ?? Number.NEGATIVE_INFINITY);
  return list.snapshotRefreshNeeded || age >= AI_TASK_VIEW_REFRESH_MS;
}

async function reloadView(list: TaskListStore): Promise<void> {
  list.snapshotRefreshNeeded = true;
  const reload = list.reload();
  const generation = list.generation();
  await reload;
  if (!generation.late && list.currentSnapshot?.snapshotState === "SYSTEM_ERROR") {
    throw new Error("ai_task_snapshot_view_unavailable");
  }
}
