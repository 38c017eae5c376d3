import { isRecord } from "@/core/reading/answer";
import { getAiTaskContext, getAiTaskSnapshotVersions } from "@/session/api/bff/tasks";
import { AI_TASK_CATEGORIES, parseAiTaskContract } from "@/session/api/taskContract";
import type { AiTaskCategory } from "../aiTask";
import { changedCategories, invalidVersions, readVersions } from "./knownVersions";
import { isDayText } from "./snapshotMeta";
import type { TaskListStore } from "./TaskListStore";

// How a list follows the server: each tick asks for the versions, and reloads only when due.

/** Returns the categories with a new version. Each change counts once, and makes a reload due. */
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
  if (!isOfToday) throw invalidVersions("businessDate");
  if (!isRecord(versions)) throw invalidVersions("versions");
  if (isUnified && list.meetsOtherContract(parseAiTaskContract(taskContract))) return [];

  const seen = readVersions(versions, isUnified);
  const isNewDay = isUnified && list.viewBusinessDate !== businessDate;
  const changed = isNewDay
    ? [...AI_TASK_CATEGORIES]
    : changedCategories(list.snapshotVersions, seen);
  const isSameDay = list.currentSnapshot?.businessDate === businessDate;
  list.snapshotVersions = { ...(isSameDay && list.snapshotVersions), ...seen };
  if (isNewDay) list.freshness.expireRows();
  else if (changed.length > 0) list.freshness.markOutdated();
  return changed;
}

/**
 * One tick. It rejects while the check fails or the list can't be shown, so that the poller backs
 * off. A reload that is due runs even if the check fails.
 */
export async function refreshSnapshotView(list: TaskListStore, force: boolean): Promise<void> {
  if (list.mode === "LEGACY_QNDA" || list.disposed) return;
  const generation = list.generation();
  if (force && list.mode === "GOVERNED_MVR") return reloadView(list);

  const check = checkSnapshotVersions(list);
  const changed = await check.catch(() => []);
  if (changed.length === 0 && generation.late) return;
  if (changed.length > 0 || list.freshness.isReloadDue) await reloadView(list);
  await check;
}

async function reloadView(list: TaskListStore): Promise<void> {
  list.freshness.markOutdated();
  const reload = list.reload();
  const generation = list.generation();
  await reload;
  if (!generation.late && list.currentSnapshot?.snapshotState === "SYSTEM_ERROR") {
    throw new Error("ai_task_snapshot_view_unavailable");
  }
}
