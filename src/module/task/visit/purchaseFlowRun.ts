import { failureText } from "@/core/reading/failureText";
import { isSameJson } from "@/core/reading/json";
import type { PlanActionEntry } from "../plan/protocol/planEntry";
import { reasonCodeOf } from "../plan/protocol/planError";
import type { PlanItem } from "../plan/protocol/planItem";
import type { PlanReceipt } from "../plan/protocol/planReceipt";
import type { TaskPlanStore } from "../plan/TaskPlanStore";
import type { Arrangement, PurchaseFollowupFlow } from "../plan/writes/PurchaseFollowupWorkflow";
import { demandIdentity } from "./purchaseIdentity";

export interface PurchaseFlowResult {
  /** "PARTIAL": only the visit is confirmed, not its follow-up. "PENDING": neither of them is. */
  status: "COMMITTED" | "PARTIAL" | "PENDING" | "REJECTED";
  flowId?: string;
  activityReceipt?: PlanReceipt | undefined;
  followupReceipt?: PlanReceipt | undefined;
  message?: string;
}

type Outcome = Pick<PurchaseFlowResult, "status" | "message" | "followupReceipt">;

export const allowsFollowup = ({ allowedActions }: PlanItem) =>
  allowedActions.includes("FOLLOWUP_SAVE") || allowedActions.includes("FOLLOWUP");

/**
 * Continues a flow from where it stopped: first the visit, then its follow-up. Each step is stored
 * before the next begins, and each write's receipt is read before it is sent.
 */
export class PurchaseFlowRun {
  private activityReceipt: PlanReceipt | undefined;

  constructor(
    private readonly plan: TaskPlanStore,
    private readonly flowId: string,
  ) {}

  /** Never rejects. `revised` takes the place of a follow-up that was refused. */
  async run(revised?: Arrangement): Promise<PurchaseFlowResult> {
    const outcome = await this.begin(revised).catch((error) => this.outcomeOf(error));
    return { ...outcome, flowId: this.flowId, activityReceipt: this.activityReceipt };
  }

  private get flows() {
    return this.plan.journal.purchaseFlows;
  }

  private async begin(revised: Arrangement | undefined): Promise<Outcome> {
    const { plan } = this;
    demandIdentity(plan.active());
    const flow = (await this.flows.pending()).find(({ id }) => id === this.flowId);
    const task = flow?.activity.payload.planTaskRef;
    if (!flow || !task || !plan.active()) throw new Error("回访安排暂不可核实，请重新进入");
    if (plan.isBusy(task)) throw new Error("该任务正在保存，请稍候核实");
    return plan.writes.whileBusy(task, () => this.advance(flow, task, revised));
  }

  private async advance(
    stored: PurchaseFollowupFlow,
    task: string,
    revised: Arrangement | undefined,
  ): Promise<Outcome> {
    const { flowId, flows } = this;
    let flow = stored;
    this.activityReceipt = flow.activityReceipt;
    if (flow.followupReceipt) return { status: "COMMITTED", followupReceipt: flow.followupReceipt };

    if (flow.followupRejected) {
      await this.renewContext();
      flow = await flows.reviseFollowup(flowId, revised);
    } else if (revised && !isSameJson(revised, flow.followup)) {
      throw new Error("原后续安排结果仍待核实，暂不能修改");
    }

    if (!this.activityReceipt) {
      this.activityReceipt = await this.send(flow.activity, "回访结果待核实，请重新进入");
      if (this.activityReceipt.receiptStatus !== "COMMITTED") {
        await flows.remove(flowId, true);
        return { status: "REJECTED", message: "回访未保存，请核对最新任务后重新确认" };
      }
      await flows.update(flowId, { activityReceipt: this.activityReceipt });
    }

    const operation = flow.followupOperation ?? (await this.prepareFollowup(flow, task));
    const followupReceipt = await this.send(operation, "后续安排结果待核实，请重新进入");
    if (followupReceipt.receiptStatus !== "COMMITTED") {
      await flows.update(flowId, { followupRejected: true });
      return { status: "PARTIAL", message: "回访已保存，后续安排未保存；请核对状态和日期后重试" };
    }
    await flows.update(flowId, { followupReceipt });
    this.plan.refresh();
    return { status: "COMMITTED", followupReceipt };
  }

  /** A follow-up is often refused because the day has changed. */
  private async renewContext(): Promise<void> {
    const { plan } = this;
    const context = await plan.transport.planContext(plan.identity);
    const { tenantRef, actorRef } = plan.context ?? {};
    demandIdentity(
      plan.active() &&
        (!tenantRef || tenantRef === context.tenantRef) &&
        (!actorRef || actorRef === context.actorRef),
    );
    plan.takeContext(context);
  }

  private async send(entry: PlanActionEntry, unanswered: string): Promise<PlanReceipt> {
    const { plan } = this;
    demandIdentity(plan.active());
    await plan.journal.restore(entry);
    demandIdentity(plan.active());
    const receipt = await plan.receipts.submit(entry, true);
    if (!receipt || !plan.active()) throw new Error(unanswered);
    return receipt;
  }

  /** The visit has changed the task, so the follow-up can name its revisions only now. */
  private async prepareFollowup(flow: PurchaseFollowupFlow, task: string) {
    const { plan } = this;
    demandIdentity(plan.active());
    if ((this.activityReceipt?.followupSubjectRef || task) !== task) {
      return this.refuse(new Error("后续任务关联待核实，请刷新重试"));
    }
    const { item } = await plan.transport.planDetail(plan.identity, task).catch((error) => {
      if (plan.active() && isServersRefusal(error)) return this.refuse(error);
      throw error;
    });
    demandIdentity(plan.active());
    if (item?.planTaskRef !== task || !item.subjectRevision || !allowsFollowup(item)) {
      return this.refuse(new Error("后续事项已变化，请核对最新状态后再安排"));
    }
    const followupOperation: PlanActionEntry = {
      schemaVersion: 1,
      actorScope: plan.actorScope,
      action: "followup/save",
      payload: {
        ...flow.followup,
        planTaskRef: task,
        expectedSubjectRevision: item.subjectRevision,
        expectedItemRevision: item.itemRevision,
        businessDate: plan.context?.businessDate,
      },
      idempotencyKey: flow.followupIdempotencyKey,
      createdAt: new Date().toISOString(),
    };
    await this.flows.update(this.flowId, { followupOperation });
    return followupOperation;
  }

  /**
   * Nothing of the follow-up has been sent, and another try may well end the same way. Marked as
   * refused it can be given up; otherwise it would block the customer's visits for good.
   */
  private async refuse(reason: unknown): Promise<never> {
    await this.flows.update(this.flowId, { followupRejected: true });
    throw reason;
  }

  private outcomeOf(failure: unknown): Outcome {
    return this.activityReceipt?.receiptStatus === "COMMITTED"
      ? { status: "PARTIAL", message: `回访已保存，后续安排待重试。${failureText(failure, "")}` }
      : { status: "PENDING", message: failureText(failure, "回访结果待确认，请核实原操作") };
  }
}

/** Unlike a time-out or a lost connection, which say nothing about the task. */
const isServersRefusal = (failure: unknown) =>
  ![undefined, "REQUEST_TIMEOUT"].includes(reasonCodeOf(failure));
