import { action, makeObservable, observableRef, reaction, runInAction } from "mobx";
import { LatestLoads, type Load } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { ARREARS_KEY, type CategoryOption } from "../categories/categories";
import type { ArrearsStore } from "./ArrearsStore";
import { arrearsRoute, refreshBeforeArrearsCapabilityAccess } from "./access";

/** Lets the tasks load first: the count shows only in the category sheet. */
const BADGE_DELAY_MS = 1000;

const isVisible = () => arrearsRoute("ARREARS") !== "HIDDEN";

/** Arrears as one more category of a task view: its badge, and the ways into it and out of it. */
export class ArrearsCategory {
  /** The store while the arrears are shown instead of the tasks. */
  shown: ArrearsStore | undefined = undefined;

  /** Made when it is first needed: the app's first screen does without its code. */
  private store: ArrearsStore | undefined = undefined;
  private readonly choices = new LatestLoads();

  constructor() {
    makeObservable<this, "store" | "show">(this, {
      shown: observableRef,
      store: observableRef,
      show: action,
    });
  }

  get isOpen(): boolean {
    return this.shown !== undefined;
  }

  /** Nothing for a login without arrears. */
  get option(): CategoryOption | undefined {
    if (!isVisible()) return undefined;
    return {
      key: ARREARS_KEY,
      title: "欠款催收",
      count: this.store?.total ?? 0,
      featureView: true,
    };
  }

  /** The key that the category bar marks; `taskKey` is that of the tasks. */
  selectedKey(taskKey: string): string {
    return this.isOpen ? ARREARS_KEY : taskKey;
  }

  /**
   * Handles the choice of any category. Returns true for a category of tasks, which the view has to
   * select.
   */
  choose(key: string): boolean {
    if (key === ARREARS_KEY) void this.open();
    else this.leave();
    return key !== ARREARS_KEY;
  }

  /** Also drops an access check that still runs. */
  leave(): void {
    this.choices.dispose();
    this.show(undefined);
  }

  /**
   * Keeps up with whether the login may see arrears, and loads the badge if the view is visible.
   * Returns a function that stops this and leaves the category.
   */
  follow(isOnShow = true): () => void {
    const checks = new LatestLoads();
    const stop = reaction(
      isVisible,
      (visible) => {
        const check = checks.begin();
        if (!visible) this.refuse();
        else if (isOnShow) setTimeout(() => this.loadBadge(check).catch(() => {}), BADGE_DELAY_MS);
      },
      { fireImmediately: true },
    );
    return () => {
      stop();
      checks.dispose();
      this.leave();
    };
  }

  private async open(): Promise<void> {
    const choice = this.choices.begin();
    try {
      const store = await this.access();
      if (choice.late) return;
      if (store) this.show(store);
      else this.refuse();
    } catch {
      if (!choice.late) toast.show("加载失败，请重试");
    }
  }

  private async loadBadge(check: Load): Promise<void> {
    // An open list brings its own count.
    if (check.late || this.isOpen) return;
    const store = await this.access();
    if (check.late) return;
    if (store) await store.prefetchBadgeTotal();
    // If a list was opened meanwhile, its newer check counts instead of this one.
    else if (!this.isOpen) this.store?.clearAfterCapabilityHidden();
  }

  /** The store, when arrears may be shown now. */
  private async access(): Promise<ArrearsStore | undefined> {
    const [file, isAllowed] = await Promise.all([
      import("./ArrearsStore"),
      refreshBeforeArrearsCapabilityAccess(),
    ]);
    runInAction(() => {
      this.store ??= new file.ArrearsStore();
    });
    return isAllowed ? this.store : undefined;
  }

  private refuse(): void {
    this.leave();
    this.store?.clearAfterCapabilityHidden();
  }

  private show(store: ArrearsStore | undefined): void {
    this.shown = store;
  }
}
