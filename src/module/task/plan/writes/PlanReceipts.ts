import { makeObservable, observableRef, runInAction } from "mobx";
import { forgetDraftsOf } from "../../visitModel/storedDrafts";
import { forgetFormsOf } from "../followup/FollowupFormStore";
import type { PlanLink } from "../planLink";
import { isActivityAction, isVisitEntry, type PlanActionEntry } from "../protocol/planEntry";
import { TaskPlanError } from "../protocol/planError";
import { concludes, type PlanReceipt } from "../protocol/planReceipt";
import type { TaskPlanActionJournal } from "./TaskPlanActionJournal";

/**
 * Settles a plan write: reads its receipt, sends it again only after "NOT_FOUND", and removes it
 * from the journal only for a final receipt. `today/confirmProgress.ts` settles its writes itself.
 */
export class PlanReceipts {
  /** The open task actions, which the employee may verify. Visits are verified in their sheet. */
  pendingPlanOperations: PlanActionEntry[] = [];
  /** The final receipts that this store has seen, by key. */
  private readonly settled = new Map<string, PlanReceipt>();

  constructor(
    private readonly link: PlanLink,
    private readonly journal: TaskPlanActionJournal,
  ) {
    makeObservable(this, { pendingPlanOperations: observableRef });
  }

  pendingFor(planTaskRef: string): PlanActionEntry | undefined {
    return this.pendingPlanOperations.find(({ payload }) => payload.planTaskRef === planTaskRef);
  }

  /** The entries are read last, so that none is offered which was settled in between. */
  async syncPendingPlans(): Promise<void> {
    const flows = await this.journal.purchaseFlows.pending();
    const entries = await this.journal.pending();
    const ofFlows = new Set(flows.map((flow) => flow.followupIdempotencyKey));
    this.offer(
      entries.filter(
        ({ action, idempotencyKey }) => !isActivityAction(action) && !ofFlows.has(idempotencyKey),
      ),
    );
  }

  /**
   * Gets an entry's final receipt. Only a new entry may be sent without `readReceiptFirst`.
   * Returns undefined if the store became inactive meanwhile.
   */
  async submit(
    entry: PlanActionEntry,
    readReceiptFirst: boolean,
    mayWrite = true,
  ): Promise<PlanReceipt | undefined> {
    const { link } = this;
    const { action, payload, idempotencyKey } = entry;
    if (!link.active()) return undefined;
    if (readReceiptFirst) {
      const found = await link.transport
        .planReceipt(link.identity, idempotencyKey)
        // This request failed, but the recovery may have read the receipt.
        .catch((error) => this.settled.get(idempotencyKey) ?? Promise.reject(error));
      if (!link.active()) return undefined;
      if (found.idempotencyKey !== idempotencyKey) throw new Error("处理回执不匹配，请重试查询");
      if (found.receiptStatus !== "NOT_FOUND") return this.settleReceipt(entry, found);
    }
    if (!mayWrite) throw stillOpen(entry);
    const body = { ...payload, idempotencyKey };
    const receipt = await link.transport.planWrite(link.identity, action, body);
    return link.active() ? this.settleReceipt(entry, receipt) : undefined;
  }

  async settleReceipt(entry: PlanActionEntry, receipt: PlanReceipt): Promise<PlanReceipt> {
    if (!concludes(receipt, entry)) throw new Error("处理结果待确认，请点击重试查询");
    if (isVisitEntry(entry) && receipt.receiptStatus === "COMMITTED") {
      if (!provesVisit(receipt, entry)) throw new Error("回访保存回执待核实，请查询原结果");
      // Once the entry has left the journal, nothing shows that these drafts were saved.
      await forgetDraftsOf(entry.actorScope, entry.payload);
    }
    const isEntry = (other: PlanActionEntry) => other.idempotencyKey === entry.idempotencyKey;
    try {
      await this.journal.settle(receipt);
    } catch (error) {
      // The recovery, or another store, may have read the same receipt and been quicker.
      if ((await this.journal.pending()).some(isEntry)) throw error;
    }
    this.settled.set(entry.idempotencyKey, receipt);
    if (receipt.receiptStatus === "COMMITTED") forgetFormsOf(entry);
    this.offer(this.pendingPlanOperations.filter((other) => !isEntry(other)));
    return receipt;
  }

  private offer(operations: PlanActionEntry[]): void {
    if (!this.link.active()) return;
    runInAction(() => {
      this.pendingPlanOperations = operations;
    });
  }
}

function stillOpen({ action }: PlanActionEntry): TaskPlanError {
  const outcome = action === "complete" ? "上次标记完成的结果" : "上次操作结果";
  const message = isActivityAction(action)
    ? "该任务有待确认的回访记录，请先在回访中核实原操作"
    : `${outcome}仍待确认，请点击“核实/重试上次操作”；本次填写内容已保留`;
  return new TaskPlanError("PENDING_OPERATION", message);
}

/** The receipt of a visit names its record, and one result for each of its stages. */
function provesVisit(receipt: PlanReceipt, { payload }: PlanActionEntry): boolean {
  const { recordRef, recordRevision, taskResults } = receipt;
  const stages = (payload.taskRefs ?? []).map((stage) => stage.planTaskRef);
  return (
    recordRef === payload.recordRef &&
    !!recordRevision &&
    taskResults?.length === stages.length &&
    new Set(taskResults.map((result) => result.planTaskRef)).size === stages.length &&
    taskResults.every(
      ({ planTaskRef = "", completionDisposition = "" }) =>
        stages.includes(planTaskRef) &&
        ["COMPLETED", "RECORD_ONLY"].includes(completionDisposition),
    )
  );
}
