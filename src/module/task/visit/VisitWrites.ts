/*
 * Writes customer visits through the plan's journal: each is prepared there before it is
 * submitted, so that an unconfirmed one can be found and resumed later. A visit alone goes through
 * `writeActivity`; one with a follow-up becomes a stored flow, which a `PurchaseFlowRun` carries
 * on. Two collections outside the class keep a flow from running twice, or while its follow-up is
 * being abandoned. The plan can become inactive during an await, hence the repeated checks of
 * `isActive`.
 */
import { isSameJson } from "@/core/reading/json";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import {
  type ActivityAction,
  isVisitEntry,
  samePlanIntent,
  type VisitEntry,
} from "../plan/protocol/planEntry";
import type { PlanReceipt } from "../plan/protocol/planReceipt";
import type { TaskPlanStore } from "../plan/TaskPlanStore";
import type {
  Arrangement,
  FlowMatch,
  PurchaseFollowupFlow,
} from "../plan/writes/PurchaseFollowupWorkflow";
import { type ActivityPayload, BLANK_CONTENT } from "../visitModel/activityPayload";
import { type PurchaseFlowResult, PurchaseFlowRun } from "./purchaseFlowRun";
import { demandIdentity, IDENTITY_CHANGED } from "./purchaseIdentity";

const FLOW_IN_THE_WAY = "该客户有尚待确认的回访安排，请先核实原操作";

/** The flows in progress, shared by the whole app since every sheet has its own store. */
const running = new Map<string, Promise<PurchaseFlowResult>>();
/**
 * Keys of the flows whose follow-up is being dropped. A key is never here and in `running` at
 * once, as each side looks at the other before it starts.
 */
const abandoning = new Set<string>();

/** The visits that a sheet writes: a record alone, or a record and then its follow-up. */
export class VisitWrites {
  constructor(private readonly plan: TaskPlanStore) {}

  /** The oldest unconfirmed visit of a customer, or of one or several plan tasks. */
  async pendingActivity(match: VisitMatch): Promise<VisitEntry | undefined> {
    const visits = (await this.plan.journal.pending()).filter(isVisitEntry);
    // `find` takes the first match, so "oldest" rests on the order in which the journal returns
    // its entries.
    return visits.find(({ payload }) => visitMatches(payload, match));
  }

  async pendingPurchaseFlow(match: FlowMatch): Promise<PurchaseFollowupFlow | undefined> {
    // Checked before and after the read, so that a flow isn't handed out once the plan has become
    // inactive.
    const flow = this.isActive() ? await this.plan.journal.matchingFlow(match) : undefined;
    return this.isActive() ? flow : undefined;
  }

  /**
   * Rejects for an invalid request, and when a visit without a follow-up fails. A flow that fails
   * resolves: its result says how far it got.
   */
  async writePurchaseActivity(
    action: ActivityAction,
    payload: ActivityPayload,
    followup?: Arrangement,
  ): Promise<PurchaseFlowResult> {
    if (!this.isActive()) return { status: "PENDING", message: IDENTITY_CHANGED };
    if (!followup) {
      const activityReceipt = await this.writeActivity(action, payload);
      // Without a receipt the outcome is open, so it is reported as pending and not as a
      // rejection.
      if (!activityReceipt) return { status: "PENDING" };
      const isSaved = activityReceipt.receiptStatus === "COMMITTED";
      return { status: isSaved ? "COMMITTED" : "REJECTED", activityReceipt };
    }

    if (action !== "activity/save") throw new Error("历史记录更正不能同时新增后续安排");
    const visit = trimmed(payload, "请填写实际沟通内容或联系情况");
    const { flow, existing } = await this.plan.journal.preparePurchaseFlow(visit, followup);
    if (!this.isActive()) return { status: "PENDING", flowId: flow.id };
    // The journal may hand back a flow that was there before. It is carried on only if both its
    // visit and its follow-up equal the present ones: saving the same form again resumes it, while
    // a changed text is refused below.
    const isSameSave =
      samePlanIntent(flow.activity, action, visit) && isSameJson(flow.followup, followup);
    if (existing && !isSameSave) throw new Error(FLOW_IN_THE_WAY);
    return this.resumePurchaseFlow(flow);
  }

  /** Returns the final receipt, or undefined if the store became inactive meanwhile. */
  async writeActivity(
    action: ActivityAction,
    payload: ActivityPayload,
  ): Promise<PlanReceipt | undefined> {
    demandIdentity(this.isActive());
    const completes = action === "activity/save" && payload.manualCompletion;
    const usage = completes && trackResultUse(UsageFeature.TASK_PLAN_COMPLETE);
    let receipt: PlanReceipt | undefined;
    try {
      receipt = await this.journalAndSend(action, trimmed(payload, BLANK_CONTENT));
      return receipt;
    } finally {
      // This runs after a failure too; `receipt` is then undefined and counts as not completed.
      // `usage` is falsy for a visit that completes nothing by hand, and nothing is tracked.
      if (usage && this.isActive()) {
        trackResult(UsageFeature.TASK_PLAN_COMPLETE, usage, completedAll(receipt));
      }
    }
  }

  /** Settles the entry if its receipt is final, and never sends. */
  async lookupActivityReceipt(entry: VisitEntry): Promise<PlanReceipt | undefined> {
    const { transport, identity, receipts } = this.plan;
    if (!this.isActive()) return undefined;
    const receipt = await transport.planReceipt(identity, entry.idempotencyKey);
    if (!this.isActive()) return undefined;
    // NOT_FOUND for this very key is returned as it is, and the entry stays unsettled. NOT_FOUND
    // with a different key goes to `settleReceipt` like the other answers.
    const isMissing =
      receipt.receiptStatus === "NOT_FOUND" && receipt.idempotencyKey === entry.idempotencyKey;
    return isMissing ? receipt : receipts.settleReceipt(entry, receipt);
  }

  resumeActivity(entry: VisitEntry): Promise<PlanReceipt | undefined> {
    // `true` says that the entry existed before, the argument for which `journalAndSend` passes
    // `existing`.
    return this.plan.receipts.submit(entry, true);
  }

  /** If the flow is running already, in whichever store, returns that run's result. */
  resumePurchaseFlow(
    { id }: PurchaseFollowupFlow,
    revised?: Arrangement,
  ): Promise<PurchaseFlowResult> {
    const key = this.keyOf(id);
    if (abandoning.has(key)) {
      return Promise.resolve({
        status: "PENDING",
        flowId: id,
        message: "正在保留本次回访，请稍候",
      });
    }
    // No await may come between this lookup and the `set` below, or two calls could both start a
    // run. A second caller shares the first one's promise, and its `revised` is not used. The key
    // goes once the run settles, so that a later call starts a new one.
    const run =
      running.get(key) ??
      new PurchaseFlowRun(this.plan, id).run(revised).finally(() => running.delete(key));
    running.set(key, run);
    return run;
  }

  /** A finished flow stays until its result has reached the employee. */
  async acknowledgePurchaseFlow(flowId: string): Promise<void> {
    demandIdentity(this.isActive());
    await this.plan.journal.purchaseFlows.remove(flowId);
  }

  /** Keeps only the visit of a flow whose follow-up was refused. */
  async abandonPurchaseFollowup(flowId: string): Promise<boolean> {
    const key = this.keyOf(flowId);
    if (!this.isActive() || running.has(key) || abandoning.has(key)) return false;
    abandoning.add(key);
    try {
      await this.plan.journal.purchaseFlows.abandonFollowup(flowId);
      if (this.isActive()) this.plan.refresh();
      // `false` can also mean that the plan became inactive after the journal was changed, so it
      // doesn't prove that the flow is untouched.
      return this.isActive();
    } finally {
      abandoning.delete(key);
    }
  }

  private async journalAndSend(action: ActivityAction, visit: ActivityPayload) {
    // A pending flow of the same customer has to be settled first; the visit is refused before it
    // enters the journal.
    if (await this.pendingPurchaseFlow(visit)) throw new Error(FLOW_IN_THE_WAY);
    const { operation, existing } = await this.plan.journal.prepare(action, visit);
    if (!this.isActive()) return undefined;
    // The journal may return an earlier operation instead of this visit. If its intent differs, it
    // is submitted so that it gets settled, and the error then says that the present visit isn't
    // saved. Without the throw, the earlier receipt would pass for this visit's.
    const isAnother = existing && !samePlanIntent(operation, action, visit);
    const receipt = await this.plan.receipts.submit(operation, existing, !isAnother);
    if (isAnother) throw new Error("此前操作已核实，本次回访尚未保存，请重新确认");
    return receipt;
  }

  private isActive(): boolean {
    return this.plan.active();
  }

  private keyOf(flowId: string): string {
    // The collections are shared between stores, so the scope keeps equal flow ids of different
    // journals apart.
    return `${this.plan.journal.scope}:${flowId}`;
  }
}

type VisitMatch = FlowMatch | string | string[];

function visitMatches(visit: ActivityPayload, match: VisitMatch): boolean {
  if (typeof match === "string" || Array.isArray(match)) {
    // One common ref is enough: a visit with the refs a and b matches "a" as well as ["b", "c"].
    // An empty array matches nothing.
    const refs = [visit, ...visit.taskRefs].map((one) => one.planTaskRef);
    return [match].flat().some((ref) => refs.includes(ref));
  }
  // A visit without a customer id matches on the contact alone. If it has one, `match` must have
  // the same.
  return (
    visit.wxContactId === match.wxContactId &&
    (!visit.customerId || visit.customerId === match.customerId)
  );
}

/**
 * Returns a copy, so the caller's payload keeps its spaces. Content of nothing but spaces throws
 * the given message.
 */
function trimmed(payload: ActivityPayload, whenBlank: string): ActivityPayload {
  const content = payload.content.trim();
  if (!content) throw new Error(whenBlank);
  return { ...payload, content };
}

function completedAll(receipt: PlanReceipt | undefined): boolean {
  const results = receipt?.receiptStatus === "COMMITTED" ? (receipt.taskResults ?? []) : [];
  // `every` is true for an empty list, hence the check of the length: a committed receipt without
  // task results is no completion. One result other than COMPLETED makes the whole false.
  return results.length > 0 && results.every((one) => one.completionDisposition === "COMPLETED");
}
