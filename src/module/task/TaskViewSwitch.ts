import { makeAutoObservable, observableRef } from "mobx";
import { inTurn } from "@/core/async/inTurn";
import { LatestLoads } from "@/core/async/latest";
import { shanghaiDay, untilNextBusinessDay } from "@/core/date/businessDay";
import { onAppStateChange } from "@/core/platform/appState";
import { deviceStorage } from "@/core/platform/storage";
import { IS_DEMO } from "@/core/settings/config";
import { sha256Hex } from "@/core/text/sha256";
import { CommonStore } from "@/session/commonStore";
import { planActorScope, type TaskIdentity, taskIdentity } from "@/session/identity";
import { planContext } from "./plan/protocol/planApi";
import type { TaskPlanContext } from "./plan/protocol/planContext";
import { isJournalScope } from "./plan/protocol/planEntry";

/** "OLD" is the AI task view, "NEW" the task plan. */
export type TaskView = "OLD" | "NEW";

export function resolveTaskView(stored: string | null, defaultView?: string): TaskView {
  if (stored === "OLD" || stored === "NEW") return stored;
  return defaultView === "NEW" ? "NEW" : "OLD";
}

export function taskViewStorageKey(tenantRef = "", actorRef = ""): string {
  if (!tenantRef || !actorRef) throw new Error("任务身份暂不可用");
  return `@workphone/task-plan-view/v1/${sha256Hex(planActorScope(tenantRef, actorRef))}`;
}

const realNeeds = {
  planContext: async (identity: TaskIdentity): Promise<TaskPlanContext> => {
    const context = await planContext(identity);
    // The demo has no plan: its server forgets every write. The app itself remembers completed
    // tasks, but only those of the AI task view.
    return IS_DEMO ? { ...context, capabilities: { taskPlan: false } } : context;
  },
  storage: deviceStorage,
  identity: () => taskIdentity(CommonStore.user, CommonStore.phoneSn),
};

interface Preference {
  key: string;
  view: TaskView;
}

/** Which of the two views the task tab shows: what the plan offers, and what the employee chose. */
export class TaskViewSwitch {
  /** As of the last load: timers don't run while the phone sleeps. */
  businessDay = shanghaiDay();
  error = "";
  /** `tag` is the identity and the day that it was loaded for; under any other it doesn't count. */
  private loaded: { context: TaskPlanContext; tag: string } | undefined = undefined;
  /** Counts only through `view`. Each choice is a new object, compared by identity. */
  private chosen: Preference | undefined = undefined;
  /** The view whose saving failed. */
  private retryView: TaskView | undefined = undefined;
  private isFocused = false;
  private readonly loads = new LatestLoads();

  constructor(private readonly needs = realNeeds) {
    makeAutoObservable<this, "loaded" | "chosen" | "needs" | "loads">(
      this,
      { loaded: observableRef, chosen: observableRef, needs: false, loads: false },
      { autoBind: true },
    );
  }

  get context(): TaskPlanContext | undefined {
    return this.loaded?.tag === this.tagOn(this.businessDay) ? this.loaded.context : undefined;
  }

  get isPlanAvailable(): boolean {
    return !!this.context && this.context.capabilities.taskPlan !== false;
  }

  get view(): TaskView {
    return (this.isPlanAvailable && this.chosen?.view) || "OLD";
  }

  /** By the clock itself, which may be ahead of `businessDay`. */
  isContextFresh(): boolean {
    return this.loaded?.tag === this.tagOn(shanghaiDay());
  }

  /** Loads, and returns the function that ends the focus. */
  focus(): () => void {
    this.isFocused = true;
    this.load();
    return this.blur;
  }

  /** While focused, reloads at midnight and on return to the foreground. Returns what stops it. */
  followDays(): () => void {
    let timer: ReturnType<typeof setTimeout>;
    const awaitMidnight = () => {
      clearTimeout(timer);
      timer = setTimeout(look, untilNextBusinessDay());
    };
    const look = () => {
      if (this.isFocused) this.load();
      awaitMidnight();
    };
    awaitMidnight();
    const stopListening = onAppStateChange((state) => state === "active" && look());
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }

  async load(): Promise<void> {
    const load = this.loads.begin();
    this.businessDay = shanghaiDay();
    const tag = this.tagOn(this.businessDay);
    const isCurrent = () => !load.late && tag === this.tagOn(shanghaiDay());
    if (this.loaded?.tag !== tag) {
      this.loaded = undefined;
      this.retryView = undefined;
    }
    try {
      const context = await this.needs.planContext(this.needs.identity());
      const stored = context.capabilities.taskPlan === false ? undefined : await this.read(context);
      if (isCurrent()) this.accept(context, tag, stored);
    } catch {
      if (isCurrent()) this.showError("新版状态暂不可用，点击重试");
    }
  }

  /** The view changes at once, whether or not the choice can be saved. */
  async switchView(target?: TaskView): Promise<void> {
    if (!this.isContextFresh()) return this.load();
    if (!this.isPlanAvailable || !this.chosen) return;
    const { key } = this.chosen;
    const choice: Preference = { key, view: target ?? (this.view === "OLD" ? "NEW" : "OLD") };
    const identity = this.identityText();
    this.chosen = choice;
    this.showError("");
    try {
      await inTurn(key, () => this.needs.storage.setItem(key, choice.view));
    } catch {
      if (this.chosen !== choice || identity !== this.identityText()) return;
      this.showError("切换偏好保存失败，请重试", choice.view);
    }
  }

  /** What a press on the error does. */
  retry(): Promise<void> {
    return this.retryView && this.context ? this.switchView(this.retryView) : this.load();
  }

  private blur(): void {
    this.isFocused = false;
    this.loads.dispose();
  }

  private async read({ tenantRef = "", actorRef = "", defaultView }: TaskPlanContext) {
    const key = taskViewStorageKey(tenantRef, actorRef);
    // A plan whose writes can't be recorded isn't offered.
    if (!isJournalScope(planActorScope(tenantRef, actorRef))) throw new Error("任务身份暂不可用");
    return { key, view: resolveTaskView(await this.needs.storage.getItem(key), defaultView) };
  }

  /** Takes the stored choice only for another employee: this one's latest may not be saved yet. */
  private accept(context: TaskPlanContext, tag: string, stored: Preference | undefined): void {
    this.loaded = { context, tag };
    if (stored?.key !== this.chosen?.key) this.chosen = stored;
    this.showError("");
  }

  private showError(error: string, retryView?: TaskView): void {
    this.error = error;
    this.retryView = retryView;
  }

  private identityText(): string {
    return JSON.stringify(this.needs.identity());
  }

  private tagOn(day: string): string {
    return `${this.identityText()}/${day}`;
  }
}
