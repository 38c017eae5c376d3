import { action, makeObservable, observable, runInAction } from "mobx";
import { failureText } from "@/core/reading/failureText";
import { isVersion64 } from "@/core/reading/ids";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { isRuleTask } from "../../aiTask";
import { openFormOn } from "../followup/FollowupFormStore";
import type { PlanLists } from "../PlanLists";
import {
  isActivityAction,
  type PlanActionEntry,
  type PlanPayload,
  samePlanIntent,
  type TaskAction,
} from "../protocol/planEntry";
import { reasonCodeOf, TaskPlanError } from "../protocol/planError";
import type { PlanItem } from "../protocol/planItem";
import type { PlanReceipt } from "../protocol/planReceipt";
import type { PlanReceipts } from "./PlanReceipts";
import type { TaskPlanActionJournal } from "./TaskPlanActionJournal";

/** The one-step writes on plan items, one at a time for each task, and their recovery. */
export class PlanWrites {
  /** What the last write has to say. */
  feedback = "";
  /** A map, so that a row re-renders only when its own task changes. */
  private readonly busyRefs = observable.map<string, true>();
  /** The task that the feedback speaks of. */
  private feedbackRef = "";
  private recovery: Promise<boolean> | undefined;

  constructor(
    private readonly lists: PlanLists,
    private readonly receipts: PlanReceipts,
    private readonly journal: TaskPlanActionJournal,
  ) {
    makeObservable<this, "tell">(this, { feedback: observable, tell: action });
  }

  isBusy(planTaskRef: string): boolean {
    return this.busyRefs.has(planTaskRef);
  }

  get busyRef(): string {
    return [...this.busyRefs.keys()][0] ?? "";
  }

  /** The task is busy from before the first wait until the work has ended, however it ends. */
  async whileBusy<T>(planTaskRef: string, work: () => Promise<T>): Promise<T> {
    runInAction(() => this.busyRefs.set(planTaskRef, true));
    try {
      return await work();
    } finally {
      runInAction(() => this.busyRefs.delete(planTaskRef));
    }
  }

  clearFeedback(): void {
    this.tell("", "");
  }

  /** Says whether the write asked for took effect; when it didn't, `feedback` says why. */
  async act(item: PlanItem, action: TaskAction, values: PlanPayload = {}): Promise<boolean> {
    const { lists } = this;
    const { planTaskRef } = item;
    if (action === "complete" && isRuleTask(item.card)) return false;
    if (!this.mayWrite(planTaskRef) || lists.completedRefs.has(planTaskRef)) return false;
    const usage = action === "complete" && trackResultUse(UsageFeature.TASK_PLAN_COMPLETE);
    const isDone = await this.attempt(
      planTaskRef,
      () => this.write(item, action, values),
      (error) =>
        reasonCodeOf(error) === "BUSINESS_DAY_CHANGED"
          ? "已跨日，填写内容保留，请刷新后重新确认"
          : failureText(error, "结果待确认，请重试查询"),
    );
    if (usage && lists.active()) {
      trackResult(UsageFeature.TASK_PLAN_COMPLETE, usage, lists.completedRefs.has(planTaskRef));
    }
    return isDone === true;
  }

  /** Looks up an open write's receipt, and re-sends it unchanged if the server never got it. */
  async resumePlan(entry: PlanActionEntry): Promise<void> {
    const { planTaskRef } = entry.payload;
    if (!planTaskRef || !this.mayWrite(planTaskRef)) return;
    await this.attempt(
      planTaskRef,
      () => this.resume(entry, planTaskRef),
      (error) => failureText(error, "上次操作结果仍待确认，请重试查询"),
    );
  }

  /** Reads the receipts of the open writes and sends nothing. Says whether any took effect. */
  recover(): Promise<boolean> {
    this.recovery ??= this.recoverPending().finally(() => {
      this.recovery = undefined;
    });
    return this.recovery;
  }

  private mayWrite(planTaskRef: string): boolean {
    return this.lists.active() && !this.isBusy(planTaskRef);
  }

  /** Runs every press: marks its task busy, shows a failure, and updates the open writes. */
  private attempt<T>(
    planTaskRef: string,
    work: () => Promise<T>,
    words: (error: unknown) => string,
  ) {
    this.clearFeedback();
    return this.whileBusy(planTaskRef, async () => {
      const result = await work().catch((error) => this.tell(planTaskRef, words(error)));
      if (!this.lists.active()) return result;
      await this.receipts.syncPendingPlans().catch((error) => {
        this.tell(planTaskRef, failureText(error, "本地处理记录暂不可用，请重试"));
      });
      return result;
    });
  }

  private async write(given: PlanItem, action: TaskAction, values: PlanPayload): Promise<boolean> {
    const { lists, receipts, journal } = this;
    const { planTaskRef } = given;
    // Use the write that was open when the user pressed. If the recovery settled it a moment later,
    // the journal would give this press a new key, and the server would refuse what has succeeded.
    const open = receipts.pendingFor(planTaskRef);
    if (await journal.matchingFlow({ planTaskRef })) {
      throw new Error("该任务有待确认的回访安排，请先在回访中核实原操作");
    }
    if (!lists.active()) return false;
    const item = lists.itemOf(planTaskRef) ?? given;
    const payload = this.payloadOf(item, values);
    const { operation, existing } = open
      ? { operation: open, existing: true }
      : await journal.prepare(action, payload);
    const isOwn = !existing || samePlanIntent(operation, action, payload);
    const receipt = await receipts.submit(operation, existing, isOwn);
    if (!receipt || !lists.active()) return false;

    if (receipt.receiptStatus !== "COMMITTED") {
      await lists.refresh();
      const reason = receipt.reasonCode || "REJECTED";
      throw new TaskPlanError(reason, "事项已变化，请核对最新状态后再处理");
    }
    if (operation.action === "complete") lists.applyCompletion(item, operation, receipt);
    if (!isOwn) {
      await lists.refresh();
      throw new Error("此前操作已确认成功；当前填写内容尚未保存，请核对后再次保存");
    }
    if (action === "complete") lists.queueCompletionRefresh();
    else await this.showSaved(planTaskRef);
    return true;
  }

  private payloadOf(item: PlanItem, values: PlanPayload): PlanPayload {
    if (!isVersion64(item.subjectRevision)) throw new Error("操作信息暂不可用，请刷新任务后重试");
    const batch = this.lists.data?.batch;
    return {
      ...values,
      planTaskRef: item.planTaskRef,
      expectedSubjectRevision: item.subjectRevision,
      expectedItemRevision: item.itemRevision,
      batchId: batch?.batchId,
      businessDate: this.lists.context?.businessDate || batch?.businessDate,
    };
  }

  private async showSaved(planTaskRef: string): Promise<void> {
    const { lists } = this;
    await lists.refresh();
    if (lists.view === "today" || !lists.active()) return;
    if (!(await lists.refreshTodaySummary())) this.tell(planTaskRef, "今日摘要暂不可用，请刷新");
  }

  private async resume(entry: PlanActionEntry, planTaskRef: string): Promise<void> {
    const form = openFormOn(entry);
    const stored = (await this.journal.pending()).map((one) => JSON.stringify(one));
    // The recovery was quicker, and has closed the form.
    if (form?.isSaved) return;
    if (isActivityAction(entry.action) || !stored.includes(JSON.stringify(entry))) {
      throw new Error("上次操作记录已变化，请重新核实");
    }
    const receipt = await this.receipts.submit(entry, true);
    if (!receipt || !this.lists.active()) return;
    this.showIfCompleted(entry, receipt);
    await this.lists.refresh();
    if (!form?.isSaved) this.tell(planTaskRef, verdictOn(entry, receipt));
  }

  private async recoverPending(): Promise<boolean> {
    await this.receipts.syncPendingPlans();
    let anyCommitted = false;
    for (const entry of this.receipts.pendingPlanOperations) {
      const { planTaskRef = "" } = entry.payload;
      if (!this.mayWrite(planTaskRef)) continue;
      // A write that can't be looked up now stays open.
      const receipt = await this.receipts.submit(entry, true, false).catch(() => undefined);
      if (!receipt || !this.lists.active()) continue;
      this.showIfCompleted(entry, receipt);
      const isCommitted = receipt.receiptStatus === "COMMITTED";
      anyCommitted ||= isCommitted;
      const form = openFormOn(entry);
      if (form && !form.saving) this.tell(planTaskRef, verdictOn(entry, receipt));
      // The message about the lost answer is no longer true.
      else if (isCommitted && this.feedbackRef === planTaskRef) this.clearFeedback();
    }
    return anyCommitted;
  }

  private showIfCompleted(entry: PlanActionEntry, receipt: PlanReceipt): void {
    if (entry.action !== "complete" || receipt.receiptStatus !== "COMMITTED") return;
    const { planTaskRef = "" } = entry.payload;
    const item = this.lists.itemOf(planTaskRef);
    if (item) this.lists.applyCompletion(item, entry, receipt);
    else this.lists.completedRefs.add(planTaskRef);
  }

  private tell(planTaskRef: string, feedback: string): void {
    if (!this.lists.active()) return;
    this.feedback = feedback;
    this.feedbackRef = planTaskRef;
  }
}

function verdictOn({ action }: PlanActionEntry, { receiptStatus }: PlanReceipt): string {
  if (receiptStatus !== "COMMITTED") {
    return "上次操作未保存，请核对最新状态后重新确认；本次填写内容已保留";
  }
  return action === "complete"
    ? "上次完成已核实；本次填写内容尚未保存，请核对最新状态"
    : "上次操作已核实成功；本次填写内容尚未保存，请重新确认";
}
