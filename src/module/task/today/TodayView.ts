/*
 * Turns what an employee does with the day's tasks into store calls, toasts and usage records.
 * `TodayView` fixes the mode when it is built and keeps login, day and contract for life; a change
 * made by another screen is noticed through the stamp in `CommonStore`. `focus` starts either
 * recovery and polling or the legacy checks. Presses on cards are passed through `cardPresses`,
 * except for completions in the legacy list, and a failure or the words of a confirmation appear
 * only while the login is still the same.
 */
import { bindForegroundPolling, TAB_STALENESS } from "@/core/async/polling";
import { toast } from "@/core/look/toast";
import { anything, asId, asRecord } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { IS_DEMO } from "@/core/settings/config";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { type AiTaskContract, taskPresentationMode } from "@/session/api/taskContract";
import { CommonStore } from "@/session/commonStore";
import { completionActorScope, planIdentity } from "@/session/identity";
import { onReturnToApp } from "@/session/returnToApp";
import type { AiTask } from "../aiTask";
import { ArrearsCategory } from "../arrears/ArrearsCategory";
import { cardPresses } from "../cardPresses";
import { categoryFilter, completionWord } from "../categories/categories";
import { AITaskStore } from "./AITaskStore";
import { AiTaskSnapshotPoller } from "./AiTaskSnapshotPoller";
import { TaskCompletionJournal } from "./completion/TaskCompletionJournal";
import { taskKey } from "./listAnswers";
import type { Track } from "./TaskListStore";

export interface TodayViewOptions {
  sessionId: string;
  actorScope: string | undefined;
  businessDay: string;
  /** Only the demo does without. */
  taskContract: AiTaskContract | undefined;
  /** The server has named another contract. */
  onTaskContract: () => void;
}

/** The list's own refresh, which shows the loading state and reports a failure. */
type Refresh = () => Promise<boolean>;

export const currentActorScope = () => completionActorScope(CommonStore.user);

/**
 * The version is kept as it came, since it is only tested for being there and sent back as the
 * expected one.
 */
const readProgress = asRecord({ completionOpportunityId: asId, completionVersion: anything });

/** What the employee can do in the AI task view. Made for one login, day and task contract. */
export class TodayView {
  readonly store: AITaskStore;
  readonly renka: boolean;
  readonly arrears = new ArrearsCategory();

  /** Whose journals these are. The demo keeps none: its server forgets every write. */
  private readonly journalScope: string | undefined;
  private readonly poller: AiTaskSnapshotPoller;
  /** Each ends the loading toast of a completion that runs. */
  private readonly toastEnds = new Set<() => void>();
  /** The opportunities whose progress is being confirmed. */
  private readonly confirming = new Set<unknown>();
  /** Another stamp means that another screen has changed a task. */
  private seenUpdateTime = CommonStore.lastTaskUpdateTime;

  constructor(private readonly options: TodayViewOptions) {
    const { sessionId, businessDay, taskContract, onTaskContract } = options;
    const providerType = CommonStore.user?.providerType;
    const providersMode = providerType === "QNDA" ? "LEGACY_QNDA" : "GOVERNED_MVR";
    // The contract decides. Without one, a `QNDA` provider gets `LEGACY_QNDA` and any other, or no
    // user at all, `GOVERNED_MVR`.
    const mode = taskContract ? taskPresentationMode(taskContract) : providersMode;
    // Undefined in the demo, which switches off both the completion journal below and the progress
    // confirmations.
    const actorScope = IS_DEMO ? undefined : options.actorScope;
    this.journalScope = actorScope;
    this.renka = taskContract?.taskCategoryProfile === "RENKA_V1";
    this.store = new AITaskStore({
      providerType,
      mode,
      sessionId,
      taskContract,
      getBusinessDate: businessDay ? () => businessDay : undefined,
      completionJournal:
        actorScope && mode !== "LEGACY_QNDA"
          ? new TaskCompletionJournal({ actorScope })
          : undefined,
      isCurrentActor: () => this.isCurrentActor(),
      onTaskContract,
    });
    this.poller = new AiTaskSnapshotPoller((first) => this.store.refreshSnapshotView(first));
  }

  dispose(): void {
    this.store.dispose();
    this.endToasts();
  }

  /** Recovers, loads and polls, depending on the mode. Returns what ends that. */
  focus(refresh: Refresh): (() => void) | undefined {
    const { store } = this;
    if (store.mode === "LEGACY_QNDA") {
      // Nothing is noted while the arrears are open: the stamp stays as it was, so a change is
      // still noticed at a later focus.
      if (this.arrears.isOpen) return undefined;
      const hasChanged = this.seenUpdateTime !== CommonStore.lastTaskUpdateTime;
      // Taken over before the refresh, so the same change doesn't reload the list again at the
      // next focus.
      this.seenUpdateTime = CommonStore.lastTaskUpdateTime;
      if (hasChanged || store.isStale(TAB_STALENESS.task)) void refresh();
      return onReturnToApp(() => store.reloadQuietly(), TAB_STALENESS.task);
    }
    let isFocused = true;
    // What can't be settled now waits for the next focus, or the next press.
    const recovery = store.recoverPendingCompletions().catch(() => {});
    // The refresh waits until the recovery has settled, whether it succeeded or not, and is
    // skipped if the focus was lost meanwhile.
    if (store.mode === "UNIFIED_V1") void recovery.then(() => isFocused && refresh());
    const unbind = bindForegroundPolling(this.poller, () => store.suspendSnapshotView());
    return () => {
      isFocused = false;
      unbind();
      this.endToasts();
    };
  }

  async selectCategory(key: string, refresh: Refresh): Promise<void> {
    if (!this.arrears.choose(key)) return;
    const { type = "all", subType } = categoryFilter(key, this.renka);
    // False when the chosen category is the current one already, which spares a reload.
    if (!this.store.setCategoryFilter(type, subType)) return;
    await tracked(UsageFeature.TASK_CATEGORY, refresh);
  }

  async selectLegacyType(key: string, refresh: Refresh): Promise<void> {
    // `choose` stands first so that the arrears category hears of every press, even one on the
    // type that is current already.
    if (!this.arrears.choose(key) || key === this.store.currentType) return;
    this.store.setCurrentType(key);
    await tracked(UsageFeature.TASK_CATEGORY, refresh);
  }

  async selectTrack(track: Track, refresh: Refresh): Promise<void> {
    if (track === this.store.currentTrack) return;
    // Only one of the two tracks has arrears.
    this.arrears.leave();
    this.store.setCurrentTrack(track);
    await tracked(UsageFeature.TASK_TRACK, refresh);
  }

  completeTask = async (task: AiTask): Promise<void> => {
    const { store } = this;
    if (store.isTaskCompleting(task)) return;
    // A completed card stays there, and no other moves under the finger.
    if (store.mode === "LEGACY_QNDA" && !store.isDemo) await this.complete(task);
    else await cardPresses.take(taskKey(task, store.mode), () => this.complete(task));
  };

  private async complete(task: AiTask): Promise<void> {
    const { store } = this;
    // The same function may run twice, from `endToasts` at a blur and from `finally` below. The
    // set holds it until the completion is over.
    const endToast = store.mode === "LEGACY_QNDA" ? () => {} : toast.hold();
    this.toastEnds.add(endToast);
    try {
      // The loading toast ends before the outcome's words appear, and it ends on a failure too.
      const outcome = await store.complete(task).finally(endToast);
      if (outcome === "ignored") return;
      if (outcome === "refreshed") toast.show("任务版本已更新");
      else toast.success(completedText(task));
      // The stamp tells the other screens of the change; reading it back keeps this view from
      // taking its own write for theirs. An ignored press leaves it as it was.
      CommonStore.setLastTaskUpdateTime();
      this.seenUpdateTime = CommonStore.lastTaskUpdateTime;
    } catch (failure) {
      // Another employee may have the phone by now.
      const isOwn = currentActorScope() === this.options.actorScope;
      if (isOwn) toast.show(failureText(failure, "操作失败"));
    } finally {
      this.toastEnds.delete(endToast);
    }
  }

  /** The toasts close with the view; the completions go on. */
  private endToasts(): void {
    for (const end of this.toastEnds) end();
  }

  canConfirmProgress(task: AiTask): boolean {
    return this.journalScope !== undefined && !!readProgress(task.bizData).completionVersion;
  }

  async confirmProgress(task: AiTask, itemRef: string, action: string): Promise<void> {
    const { completionOpportunityId, completionVersion } = readProgress(task.bizData);
    const { journalScope: actorScope, confirming } = this;
    // Taken at the press, so that `sameActor` compares later states with the login and phone the
    // press was made under.
    const identity = planIdentity(CommonStore.user, CommonStore.phoneSn);
    const sameActor = () => this.isCurrentActor() && CommonStore.phoneSn === identity.phoneSn;
    if (!actorScope || !identity.sessionId || !identity.phoneSn || !sameActor()) return;
    if (!completionOpportunityId || !completionVersion) return;
    // Held by opportunity, not by item: while one item is being confirmed, a press on another of
    // the same opportunity is dropped silently.
    if (confirming.has(completionOpportunityId)) return;

    const payload = {
      completionOpportunityId,
      completionItemRef: itemRef,
      completionItemAction: action,
      expectedCompletionVersion: completionVersion,
    };
    const confirmer = { identity, actorScope, sameActor, reload: () => this.reloadAfterWrite() };
    const confirm = async () => {
      confirming.add(completionOpportunityId);
      // A failed import and a failed confirmation both end as words, so the `delete` below is
      // reached and the opportunity can be pressed again.
      const words = await import("./confirmProgress")
        .then((file) => file.confirmProgress(payload, confirmer))
        .catch((failure) => failureText(failure));
      confirming.delete(completionOpportunityId);
      if (words && sameActor()) toast.show(words);
    };
    await cardPresses.take(taskKey(task, this.store.mode), confirm);
  }

  afterVisitSaved = (task: AiTask): Promise<void> => {
    // A failed reload becomes a toast here instead of rejecting the promise.
    const reload = () =>
      this.reloadAfterWrite().catch(() => toast.show("任务状态更新失败，请下拉刷新"));
    return cardPresses.follow(taskKey(task, this.store.mode), reload);
  };

  /** Starts a new reload: a running one may have been answered before the write. */
  private async reloadAfterWrite(): Promise<void> {
    // A write may outlast the view; a disposed store is left alone.
    if (this.store.disposed) return;
    this.store.suspendSnapshotView();
    await this.store.reload();
  }

  /**
   * Asked afresh each time, because the login in `CommonStore` can change while a request is on
   * its way. Both the session and the scope have to match.
   */
  private isCurrentActor(): boolean {
    const { sessionId, actorScope } = this.options;
    return CommonStore.user?.sessionId === sessionId && currentActorScope() === actorScope;
  }
}

async function tracked(feature: UsageFeature, refresh: Refresh): Promise<void> {
  const operation = trackResultUse(feature);
  trackResult(feature, operation, await refresh());
}

/**
 * Nickname `Ann` and word `W` give `AnnW`; a nickname that isn't a string leaves the word alone,
 * and a type without a word gets the general text.
 */
function completedText({ taskType, nickname }: AiTask): string {
  const word = completionWord(taskType);
  if (!word) return "已标记完成";
  return `${typeof nickname === "string" ? nickname : ""}${word}`;
}
