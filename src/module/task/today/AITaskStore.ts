import { observable, runInAction } from "mobx";
import { type AiTask, type AiTaskCategory, isRuleTask } from "../aiTask";
import { JournalledCompletions } from "./completion/JournalledCompletions";
import type { CompletionOutcome } from "./completion/outcome";
import { completeLegacy, DemoCompletions } from "./completion/plainCompletions";
import type { TaskCompletionJournal } from "./completion/TaskCompletionJournal";
import { KEY_FIELDS } from "./listAnswers";
import { type TaskListOptions, TaskListStore } from "./TaskListStore";
import { checkSnapshotVersions, refreshSnapshotView } from "./versionWatch";

export interface AITaskStoreOptions extends TaskListOptions {
  /** None in the legacy mode, in the demo, and for a login without an actor scope. */
  completionJournal?: TaskCompletionJournal;
  createIdempotencyKey?: () => string;
}

/**
 * The model of the AI task view: the list, the completion of its tasks, and the watch that keeps
 * it current. One store serves one login, day and task contract.
 */
export class AITaskStore extends TaskListStore {
  /** A map, so that only the pressed card re-renders. */
  private readonly completing = observable.map<unknown, true>();
  private readonly journalled: JournalledCompletions;
  private readonly demo: DemoCompletions;

  constructor(options: AITaskStoreOptions = {}) {
    super(options);
    this.journalled = new JournalledCompletions(this, options.completionJournal);
    this.demo = new DemoCompletions(this, options.createIdempotencyKey);
  }

  isTaskCompleting(task: AiTask): boolean {
    return this.completing.has(task[KEY_FIELDS[this.mode]]);
  }

  /** Rejects with a message for the employee. Different tasks may be completed at the same time. */
  async complete(task: AiTask): Promise<CompletionOutcome> {
    if (isRuleTask(task)) throw new Error("消费回访请根据实际联系生成记录");
    const key = task[KEY_FIELDS[this.mode]];
    if (this.completing.has(key)) return "ignored";
    runInAction(() => this.completing.set(key, true));
    try {
      return await this.runProtocol(task);
    } finally {
      runInAction(() => this.completing.delete(key));
    }
  }

  private runProtocol(task: AiTask): Promise<CompletionOutcome> {
    if (this.mode === "UNIFIED_V1") return this.journalled.completeManaged(task);
    if (this.mode === "LEGACY_QNDA") return completeLegacy(this, task);
    return this.isDemo ? this.demo.complete(task) : this.journalled.completeSnapshot(task);
  }

  /** Settles what an earlier run left open, by its receipts. It sends nothing. */
  recoverPendingCompletions(): Promise<void> {
    return this.journalled.recoverPendingCompletions();
  }

  checkSnapshotVersions(): Promise<AiTaskCategory[]> {
    return checkSnapshotVersions(this);
  }

  /**
   * The poller's check; does nothing in the legacy mode. `force`, set at the first check after a
   * start, reloads a GOVERNED_MVR list at once.
   */
  refreshSnapshotView(force = false): Promise<void> {
    return refreshSnapshotView(this, force);
  }
}
