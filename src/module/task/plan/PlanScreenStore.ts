import { action, makeObservable, observableRef } from "mobx";
import { toast } from "@/core/look/toast";
import { currentAppState, onAppStateChange } from "@/core/platform/appState";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import { CommonStore } from "@/session/commonStore";
import { planActorScope, type TaskIdentity } from "@/session/identity";
import { isCurrentIdentity } from "@/session/presentIdentity";
import type { AiTask } from "../aiTask";
import { ArrearsCategory } from "../arrears/ArrearsCategory";
import { cardPresses } from "../cardPresses";
import { completionWord, PURCHASE_ORDER_TYPE } from "../categories/categories";
import { pendingProgress, planControls, type SheetMode } from "./planControls";
import type { TaskPlanContext } from "./protocol/planContext";
import type { PlanPayload } from "./protocol/planEntry";
import type { PlanItem } from "./protocol/planItem";
import { TaskPlanStore } from "./TaskPlanStore";
import { TaskPlanActionJournal } from "./writes/TaskPlanActionJournal";

const QUIET_REFRESH_MS = 30_000;

interface OpenSheet {
  /** Used if the list has no copy, so that no reload closes the sheet. */
  item: PlanItem;
  mode: SheetMode;
}

/** What the controls of the plan's screen do, and when it reloads by itself. */
export class PlanScreenStore {
  readonly store: TaskPlanStore;
  readonly arrears = new ArrearsCategory();
  sheet: OpenSheet | undefined = undefined;
  /** How far the list is scrolled, and how far down in its head the feedback line stands. */
  readonly scroll = { offset: 0, feedbackTop: 0 };

  constructor(identity: TaskIdentity, context: TaskPlanContext) {
    const scope = planActorScope(context.tenantRef ?? "", context.actorRef ?? "");
    this.store = new TaskPlanStore(
      identity,
      new TaskPlanActionJournal(scope),
      () => isCurrentIdentity(identity),
      undefined,
      CommonStore.user?.providerType,
    );
    this.store.takeContext(context);
    makeObservable(this, { sheet: observableRef, showSheet: action, openSheet: action });
  }

  dispose(): void {
    this.store.dispose();
  }

  /** Keeps the list up to date while it is visible. Returns what stops that. */
  focus(isContextFresh: () => boolean): () => void {
    const { store } = this;
    const show = () => {
      if (!isContextFresh()) return;
      trackUse(UsageFeature.TASK_PLAN_LIST);
      store.refreshVisible();
    };
    const refreshQuietly = () => {
      const isInUse = store.loading || store.busyRef || this.sheet;
      if (currentAppState() === "active" && isContextFresh() && !isInUse) store.refreshQuietly();
    };
    show();
    const stopListening = onAppStateChange((state) => state === "active" && show());
    const timer = setInterval(refreshQuietly, QUIET_REFRESH_MS);
    return () => {
      stopListening();
      clearInterval(timer);
    };
  }

  openOther = (): void => {
    this.arrears.leave();
    this.store.select("other", "all");
  };

  /** Says whether the task is done now. */
  async complete(item: PlanItem): Promise<boolean> {
    const { store } = this;
    if (!planControls(item).complete) return false;
    const { taskType } = item.card;
    const pending = store.pendingFor(item.planTaskRef);
    const values = {
      completionAction: taskType === PURCHASE_ORDER_TYPE ? "ORDER_CREATED" : "MARK_COMPLETE",
      // The value of an unsettled completion, so that this press repeats that request.
      confirmedContact: pending?.action === "complete" && pending.payload.confirmedContact === true,
    };
    const isDone = await this.onCard(item, () => store.act(item, "complete", values));
    if (!isDone || !store.active()) return false;
    CommonStore.setLastTaskUpdateTime();
    toast.show(completionWord(taskType) ?? "已标记完成");
    return true;
  }

  confirmProposal(item: PlanItem) {
    return this.confirm(item, { proposalId: pendingProgress(item)?.proposalId });
  }

  confirmItem(item: PlanItem, completionItemRef: string, completionItemAction: string) {
    const expectedCompletionVersion = item.card.bizData?.completionVersion;
    return this.confirm(item, {
      completionItemRef,
      completionItemAction,
      expectedCompletionVersion,
    });
  }

  async retryPending(item: PlanItem): Promise<void> {
    const pending = this.store.pendingFor(item.planTaskRef);
    if (pending) await this.onCard(item, () => this.store.resumePlan(pending));
    if (this.sheet) await this.catchUp(item);
  }

  openSheet(item: PlanItem, mode: SheetMode): void {
    this.store.clearFeedback();
    // A visit's sheet, which has a store of its own, may have settled what is still open here.
    this.store.syncPendingPlans().catch(() => {});
    this.showSheet({ item, mode });
  }

  showSheet(sheet: OpenSheet | undefined): void {
    this.sheet = sheet;
  }

  async save({ item, mode }: OpenSheet, values: PlanPayload): Promise<boolean> {
    const action = mode === "reminder" ? "reminder/change" : "followup/save";
    const save = () => this.store.act(item, action, values);
    const isSaved = await cardPresses.follow(item.planTaskRef, save);
    if (!isSaved) await this.catchUp(item);
    return isSaved;
  }

  afterVisitSaved = ({ planTaskRef }: AiTask): Promise<void> =>
    cardPresses.follow(String(planTaskRef), () => this.store.refresh());

  /** No refresh renews a card that has left the list, and each save from its sheet would be refused. */
  private async catchUp({ planTaskRef }: PlanItem): Promise<void> {
    const { store } = this;
    if (!store.active() || store.itemOf(planTaskRef) || store.pendingFor(planTaskRef)) return;
    const { item } = await store.transport
      .planDetail(store.identity, planTaskRef)
      .catch(() => ({ item: undefined }));
    if (item && this.sheet?.item.planTaskRef === planTaskRef)
      this.showSheet({ ...this.sheet, item });
  }

  private confirm(item: PlanItem, values: PlanPayload) {
    return this.onCard(item, () => this.store.act(item, "progress/confirm", values));
  }

  /** Shows the feedback in a toast if its line is scrolled away: the press would seem ignored. */
  private async onCard<T>(item: PlanItem, press: () => Promise<T>): Promise<T | undefined> {
    const { store, scroll } = this;
    if (store.isBusy(item.planTaskRef)) return undefined;
    const run = async () => {
      const result = await press();
      const isUnseen = !this.sheet && scroll.offset > scroll.feedbackTop;
      if (isUnseen && store.feedback && store.active()) toast.show(store.feedback);
      return result;
    };
    return cardPresses.take(item.planTaskRef, run);
  }
}
