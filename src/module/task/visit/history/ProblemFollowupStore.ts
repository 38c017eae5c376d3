import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { failureText } from "@/core/reading/failureText";
import { presentIdentity } from "@/session/presentIdentity";
import { planDetail } from "../../plan/protocol/planApi";
import type { PlanActionEntry, PlanPayload } from "../../plan/protocol/planEntry";
import type { PlanItem } from "../../plan/protocol/planItem";
import type { TaskPlanStore } from "../../plan/TaskPlanStore";
import { allowsFollowup } from "../purchaseFlowRun";
import { createPurchaseSession, type PurchaseSession } from "../purchaseSession";

/** The follow-up of a problem that a visit has left, outside the plan view. */
export class ProblemFollowupStore {
  ready: { plan: TaskPlanStore; item: PlanItem } | undefined = undefined;
  error = "";
  hasSaved = false;

  private isOpen = true;
  private session: PurchaseSession | undefined;

  constructor(private readonly planTaskRef: string) {
    makeAutoObservable<this, "session">(
      this,
      { ready: observableRef, session: false },
      { autoBind: true },
    );
  }

  /** A write about this task whose outcome is unknown; no other is accepted until it is settled. */
  get pendingOperation(): PlanActionEntry | undefined {
    return this.ready?.plan.pendingFor(this.planTaskRef);
  }

  async open(): Promise<void> {
    try {
      this.session = await createPurchaseSession(presentIdentity(), () => this.isOpen);
      await this.session.store.syncPendingPlans();
      await this.loadItem(this.session);
    } catch (error) {
      runInAction(() => {
        this.error = failureText(error, "跟踪事项暂不可用");
      });
    }
  }

  async save(values: PlanPayload): Promise<boolean> {
    const { ready } = this;
    if (!ready) return false;
    const isSaved = await ready.plan.act(ready.item, "followup/save", values);
    if (isSaved) this.noteSaved();
    else await this.catchUp();
    return isSaved;
  }

  async retryPending(): Promise<void> {
    const { ready, pendingOperation } = this;
    if (!ready || !pendingOperation) return;
    // First, because the next call may close the form. In any case the lists should reload.
    this.noteSaved();
    await ready.plan.resumePlan(pendingOperation);
    await this.catchUp();
  }

  dispose(): void {
    this.isOpen = false;
    this.session?.store.dispose();
  }

  private async loadItem({ store, identity, current }: PurchaseSession): Promise<void> {
    const { item } = await planDetail(identity, this.planTaskRef);
    if (!current()) return;
    if (!item || !allowsFollowup(item)) throw new Error("当前问题暂不可办理，请刷新任务状态");
    runInAction(() => {
      this.ready = { plan: store, item };
    });
  }

  /** A settled write has changed the task or was refused as outdated: reads the new revision. */
  private async catchUp(): Promise<void> {
    if (this.session?.current() && !this.pendingOperation) {
      await this.loadItem(this.session).catch(() => {});
    }
  }

  private noteSaved(): void {
    this.hasSaved = true;
  }
}
