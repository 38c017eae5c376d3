/*
 * Completes one task on the server and brings the list in line with it. The legacy route sends
 * only the task's id and marks the row itself; the demo route sends opportunity, version and key,
 * then loads the list again. Both throw before sending when the task lacks what its request needs.
 * A route returns "completed" only once the request has been accepted.
 */
import { randomUUID } from "@/core/platform/random";
import { anything, isFilledText, isRecord } from "@/core/reading/answer";
import { completeAiTask } from "@/session/api/bff/tasks";
import { accepted, withData } from "@/session/api/request";
import { DemoOverlayStore } from "@/session/demo/DemoOverlayStore";
import type { AiTask } from "../../aiTask";
import { isTaskCategory } from "../snapshotMeta";
import type { TaskListStore } from "../TaskListStore";
import { isVersionConflict } from "./completionReceipts";
import { type CompletionOutcome, counted, outdatedTask, refreshAfter } from "./outcome";

// The completions without a journal: the legacy server knows no keys, and the demo keeps nothing.

export async function completeLegacy(
  list: TaskListStore,
  task: AiTask,
): Promise<CompletionOutcome> {
  // `Number.isFinite` doesn't convert, so an id sent as the text "1" is refused as well.
  if (!Number.isFinite(task.id)) throw new Error("任务身份无效，请刷新后重试");
  const isDone = task.status === "completed" || list.completedLegacyIds.has(task.id);
  if (list.disposed || isDone) return "ignored";

  // Read before the request, because the employee can change the filter while it runs; the
  // completion belongs to the list they pressed in.
  const { currentTrack, currentType } = list;
  await counted(() => completeAiTask({ aiTaskId: task.id }).then(accepted));
  if (list.disposed) return "ignored";
  list.markLegacyCompleted(task, currentTrack);
  // `markLegacyCompleted` dropped any load that a filter change had started, even a change back.
  const hasSwitched = currentTrack !== list.currentTrack || currentType !== list.currentType;
  // Switching away and back leaves both values equal, so only the second condition can catch that
  // case. The reload isn't awaited: the outcome doesn't depend on it.
  if (hasSwitched || list.paging.accepted === 0) void list.reloadQuietly();
  return "completed";
}

export class DemoCompletions {
  /** A failed completion keeps its key for the next attempt. */
  private readonly completionKeys = new Map<unknown, string>();

  constructor(
    private readonly list: TaskListStore,
    private readonly createIdempotencyKey: () => string = randomUUID,
  ) {}

  async complete(task: AiTask): Promise<CompletionOutcome> {
    const { list, completionKeys } = this;
    const { opportunityId, snapshotVersion, category } = task;
    if (!Number.isFinite(opportunityId) || !snapshotVersion || !isTaskCategory(category)) {
      throw outdatedTask();
    }
    // The key is stored before sending, so a retry after a lost answer repeats the same key
    // instead of counting as a new completion.
    const idempotencyKey = completionKeys.get(opportunityId) ?? this.createIdempotencyKey();
    completionKeys.set(opportunityId, idempotencyKey);
    try {
      const { data } = await counted(() =>
        completeAiTask({ opportunityId, snapshotVersion, idempotencyKey }).then(withData(anything)),
      );
      DemoOverlayStore.completeTask(opportunityId, task);
      const version = isRecord(data) && data.snapshotVersion;
      if (isFilledText(version)) list.noteVersion(category, version);
    } catch (failure) {
      // After a version conflict the next attempt gets a fresh key; any other failure keeps the
      // old one.
      if (isVersionConflict(failure)) completionKeys.delete(opportunityId);
      return refreshAfter(failure, list);
    }
    list.suspendSnapshotView();
    await list.reload();
    // Reached only when the reload succeeded. If it rejects, the key stays and a further press
    // repeats the same request.
    completionKeys.delete(opportunityId);
    return "completed";
  }
}
