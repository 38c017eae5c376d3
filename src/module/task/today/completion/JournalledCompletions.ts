/*
 * Carries a press on a task to the server by way of a stored entry and brings list and journal in
 * line with the outcome. Managed entries go by `taskRef` and end with a status; snapshot entries
 * go by opportunity and end with a result that names a snapshot version. Both are prepared, sent
 * unless a receipt is found, then marked in the list and settled, after which a list that is still
 * active can reload. The recovery settles the same entries from their receipts, and one run of it
 * serves callers that come meanwhile.
 */
import { isPositiveWhole } from "@/core/reading/answer";
import {
  completeAiTask,
  completeManagedAiTask,
  getAiTaskCompletionReceipt,
  getAiTaskContext,
  getSnapshotTaskCompletionReceipt,
} from "@/session/api/bff/tasks";
import type { AiTask } from "../../aiTask";
import { isTaskCategory } from "../snapshotMeta";
import type { TaskListStore } from "../TaskListStore";
import { type ManagedEntry, type SnapshotEntry, versionNumberOf } from "./completionEntry";
import {
  confirmedData,
  isVersionConflict,
  type ManagedStatus,
  type SnapshotResult,
  validateManagedReceipt,
  validateSnapshotReceipt,
  validateSnapshotResult,
} from "./completionReceipts";
import { OwnVersions } from "./OwnVersions";
import { type CompletionOutcome, counted, outdatedTask, refreshAfter } from "./outcome";
import type { TaskCompletionJournal } from "./TaskCompletionJournal";

/**
 * Completions that have one effect, whatever the network does and whenever the app dies:
 *
 * - the entry is stored before the first byte leaves;
 * - for an entry that exists already the receipt is read first, and it is sent again, unchanged,
 *   only if the server has never seen its key;
 * - an entry leaves the journal only once the server has reported its outcome;
 * - the recovery reads receipts and never sends.
 */
export class JournalledCompletions {
  private recovery: Promise<void> | undefined = undefined;
  private readonly versions = new OwnVersions();

  constructor(
    private readonly list: TaskListStore,
    private readonly journal: TaskCompletionJournal | undefined,
  ) {}

  async completeManaged(task: AiTask): Promise<CompletionOutcome> {
    const { list } = this;
    const journal = this.requireManagedActor();
    const { taskRef, visibleVersion } = task;
    if (task.status === "completed" || list.completedTaskRefs.has(taskRef)) return "ignored";
    if (!taskRef || !visibleVersion) throw new Error("任务信息已变化，请刷新重试");

    const prepared = await journal.prepare(String(taskRef), String(visibleVersion));
    const entry = prepared.operation;
    const status = await this.submitManagedOperation(entry, prepared.existing);
    // The entry stays in the journal, so the next press or the recovery can read its receipt.
    if (!isFinal(status)) throw new Error("任务正在确认，请稍后刷新");
    // The list learns of the success before the journal lets go of the entry: if settling fails,
    // the task is still known as completed here.
    if (status === "COMMITTED") list.markManagedCompleted(entry);
    await journal.settle({ ...entry, status });

    if (!list.isActive) return "ignored";
    list.dropLoads();
    // The completion has already been settled, so a context that can't be read must not turn it
    // into a failure. Then the reload is left out.
    const context = await getAiTaskContext(this.sessionId).catch(() => undefined);
    if (!list.isActive) return "ignored";
    if (context) {
      list.options.onTaskContract?.(context.data);
      if (list.isOwnContract(context.data)) await list.reloadQuietly();
    }
    return status === "COMMITTED" ? "completed" : "refreshed";
  }

  private async submitManagedOperation(entry: ManagedEntry, existed: boolean) {
    // A new entry counts as `NOT_FOUND` without a request and is sent. An existing one whose
    // receipt says `COMMITTED` returns that and sends nothing; one the server doesn't know goes
    // out with its old `idempotencyKey`.
    const known = existed ? await this.readManagedReceipt(entry) : "NOT_FOUND";
    if (known !== "NOT_FOUND") return known;
    this.requireManagedActor();
    const { taskRef, visibleVersion, idempotencyKey, requestHash } = entry;
    const request = { taskRef, visibleVersion, idempotencyKey, requestHash };
    const answer = await completeManagedAiTask(request, this.sessionId);
    return validateManagedReceipt(confirmedData(answer), entry);
  }

  private async readManagedReceipt(entry: ManagedEntry): Promise<ManagedStatus> {
    this.requireManagedActor();
    const answer = await getAiTaskCompletionReceipt(entry.idempotencyKey, this.sessionId);
    return validateManagedReceipt(confirmedData(answer), entry);
  }

  async completeSnapshot(task: AiTask): Promise<CompletionOutcome> {
    const { list } = this;
    this.requireManagedActor();
    const { opportunityId: id, snapshotVersion, category } = task;
    if (!isPositiveWhole(id) || !snapshotVersion || !isTaskCategory(category)) throw outdatedTask();
    const isDone = () => list.completedOpportunityIds.has(id);
    if (task.status === "completed" || isDone()) return "ignored";

    try {
      // Takes the version as an argument instead of from the task, because `inTurn` supplies it
      // when this completion's turn has come.
      const complete = async (version: string) => {
        const journal = this.requireManagedActor();
        // While it waited, the recovery may have found that an earlier press had succeeded.
        if (isDone()) return undefined;
        const { operation, existing } = await journal.prepareSnapshot(id, version);
        const known = existing ? await this.readSnapshotCompletionReceipt(operation) : undefined;
        this.requireManagedActor();
        const result = known ?? (await this.sendSnapshot(operation));
        // An entry is settled even when the list is no longer active; only the mark is skipped.
        if (list.isActive) list.markSnapshotCompleted(operation);
        await journal.settleSnapshot(committed(operation));
        return { entry: operation, result };
      };
      const completed = await counted(() =>
        this.versions.inTurn(category, String(snapshotVersion), complete),
      );
      if (!completed || !list.isActive) return "ignored";
      const { entry, result } = completed;
      // An entry from the journal may be of an earlier day. If it is dated the 4th and the list
      // shows the 5th, its version says nothing about the list and isn't noted.
      if (entry.businessDate === (list.viewBusinessDate ?? list.businessDate)) {
        list.noteVersion(category, result.snapshotVersion);
      }
    } catch (failure) {
      // The list is no longer active, so nothing is refreshed and the caller gets the failure as
      // it is.
      if (!list.isActive) throw failure;
      return refreshAfter(failure, list);
    }
    list.suspendSnapshotView();
    await list.reloadQuietly();
    return "completed";
  }

  private async sendSnapshot(entry: SnapshotEntry): Promise<SnapshotResult> {
    const { opportunityId, snapshotVersion, idempotencyKey } = entry;
    const request = { opportunityId, snapshotVersion, idempotencyKey };
    try {
      return validateSnapshotResult(
        confirmedData(await completeAiTask(request, this.sessionId)),
        entry,
      );
    } catch (failure) {
      // Only a conflict is looked into. After any other failure, such as a lost answer, the entry
      // stays for the next press or the recovery.
      if (!isVersionConflict(failure)) throw failure;
      // If the receipt can't be read either, the original conflict is thrown and the entry is
      // kept, as nothing shows yet whether it took effect.
      const result = await this.resolveConflict(entry).catch(() => undefined);
      if (!result) throw failure;
      return result;
    }
  }

  /**
   * An earlier copy of this same request may have caused the conflict. If not, the entry is
   * discarded, or every later press would send its outdated version again.
   */
  private async resolveConflict(entry: SnapshotEntry): Promise<SnapshotResult | undefined> {
    const result = await this.readSnapshotCompletionReceipt(entry);
    if (!result) await this.journal?.discardOutdated(entry);
    return result;
  }

  private async readSnapshotCompletionReceipt(entry: SnapshotEntry) {
    this.requireManagedActor();
    const answer = await getSnapshotTaskCompletionReceipt(entry.idempotencyKey, this.sessionId);
    return validateSnapshotReceipt(confirmedData(answer), entry);
  }

  /** One at a time. It tries every entry and then rejects with the first failure. */
  recoverPendingCompletions(): Promise<void> {
    if (this.list.mode === "LEGACY_QNDA" || !this.journal) return Promise.resolve();
    // A call during a run gets the running promise. Clearing it in `finally`, after a failure too,
    // lets the next call start afresh.
    this.recovery ??= this.recoverJournal().finally(() => {
      this.recovery = undefined;
    });
    return this.recovery;
  }

  private async recoverJournal(): Promise<void> {
    const failures: unknown[] = [];
    for (const entry of await this.requireManagedActor().pending()) {
      // A changed login ends the loop here and isn't collected with the failures of single
      // entries.
      this.requireManagedActor();
      const recovered =
        entry.schemaVersion === 1 ? this.recoverManaged(entry) : this.recoverSnapshot(entry);
      await recovered.catch((failure) => failures.push(failure));
    }
    // With three entries of which the second and third fail, the first is still dealt with and the
    // second's failure is thrown.
    if (failures.length > 0) throw failures[0];
  }

  private async recoverManaged(entry: ManagedEntry): Promise<void> {
    const status = await this.readManagedReceipt(entry);
    // `NOT_FOUND` leaves the entry in place for a later press to send. `REJECTED` is settled
    // without a mark.
    if (!isFinal(status)) return;
    const journal = this.requireManagedActor();
    if (status === "COMMITTED") {
      this.list.markManagedCompleted(entry);
      this.list.dropLoads();
    }
    await journal.settle({ ...entry, status });
  }

  private async recoverSnapshot(entry: SnapshotEntry): Promise<void> {
    if (!(await this.readSnapshotCompletionReceipt(entry))) return;
    const journal = this.requireManagedActor();
    this.list.markSnapshotCompleted(entry);
    await journal.settleSnapshot(committed(entry));
  }

  /**
   * Called before every request, so that none is made under another login. Completions and their
   * recovery go on when the view closes.
   */
  private requireManagedActor(): TaskCompletionJournal {
    // `=== true` also refuses a list that was given no `isCurrentActor`.
    const isSameLogin = this.list.options.isCurrentActor?.() === true;
    if (!isSameLogin || !this.journal) throw new Error("登录身份已变化，请刷新任务后重试");
    return this.journal;
  }

  private get sessionId(): string | undefined {
    return this.list.options.sessionId;
  }
}

const isFinal = (status: ManagedStatus) => status === "COMMITTED" || status === "REJECTED";

const committed = (entry: SnapshotEntry) => ({
  ...entry,
  status: "COMMITTED",
  requestSnapshotVersion: versionNumberOf(entry),
});
