import type { TaskIdentity } from "@/session/identity";
import { PlanLists } from "./PlanLists";
import { type PlanTransport, planTransport } from "./planLink";
import type { PlanActionEntry, PlanPayload, TaskAction } from "./protocol/planEntry";
import type { PlanItem } from "./protocol/planItem";
import { PlanReceipts } from "./writes/PlanReceipts";
import { PlanWrites } from "./writes/PlanWrites";
import type { TaskPlanActionJournal } from "./writes/TaskPlanActionJournal";

/**
 * The task plan of one login: its lists, and its writes, which only tell the lists what was
 * committed. It has no timers, and works only while `isCurrent` holds.
 */
export class TaskPlanStore extends PlanLists {
  readonly receipts: PlanReceipts;
  readonly writes: PlanWrites;
  private visibleRead: Promise<void> | undefined;

  constructor(
    identity: TaskIdentity,
    readonly journal: TaskPlanActionJournal,
    isCurrent: () => boolean = () => true,
    transport: PlanTransport = planTransport,
    providerType?: string,
  ) {
    super(Object.freeze({ ...identity }), isCurrent, transport, providerType);
    this.receipts = new PlanReceipts(this, journal);
    this.writes = new PlanWrites(this, this.receipts, journal);
  }

  get actorScope(): string {
    return this.journal.scope;
  }

  get feedback(): string {
    return this.writes.feedback;
  }

  get busyRef(): string {
    return this.writes.busyRef;
  }

  get pendingPlanOperations(): PlanActionEntry[] {
    return this.receipts.pendingPlanOperations;
  }

  isBusy = (planTaskRef: string) => this.writes.isBusy(planTaskRef);
  clearFeedback = () => this.writes.clearFeedback();
  pendingFor = (planTaskRef: string) => this.receipts.pendingFor(planTaskRef);
  syncPendingPlans = () => this.receipts.syncPendingPlans();
  recover = () => this.writes.recover();
  resumePlan = (entry: PlanActionEntry) => this.writes.resumePlan(entry);
  act = (item: PlanItem, action: TaskAction, values?: PlanPayload) =>
    this.writes.act(item, action, values);

  /** When the plan comes into view: a refresh, and beside it the recovery of open writes. */
  refreshVisible(): Promise<void> {
    if (!this.active()) return Promise.resolve();
    if (this.visibleRead) return this.visibleRead;
    const read = this.refresh().finally(() => {
      this.visibleRead = undefined;
    });
    this.visibleRead = read;
    // A journal that can't be read doesn't block the list: the next press reports it.
    const recovery = this.recover().catch(() => false);
    Promise.all([recovery, read]).then(([anyCommitted]) => {
      if (anyCommitted) this.queueCompletionRefresh();
    });
    return read;
  }
}
