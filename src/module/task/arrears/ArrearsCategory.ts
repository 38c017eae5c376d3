import { action, makeObservable, observable, reaction } from "mobx";
import { LatestLoads, type Load } from "@/core/latest";
import { ARREARS_KEY, type CategoryOption } from "../categories";
import { ArrearsStore } from "./ArrearsStore";
import { refreshBeforeArrearsCapabilityAccess } from "./access";

/** Arrears as one more category of a task view: its badge, and the ways into it and out of it. */
export class ArrearsCategory {
  readonly store = new ArrearsStore();
  /** The arrears stand in the place of the tasks. */
  isOpen = false;

  private readonly choices = new LatestLoads();

  constructor() {
    makeObservable<this, "setOpen">(this, { isOpen: observable, setOpen: action });
  }

  /** Nothing for a login without arrears. */
  get option(): CategoryOption | undefined {
    const { isVisible, total } = this.store;
    if (!isVisible) return undefined;
    return { key: ARREARS_KEY, title: "欠款催收", count: total, featureView: true };
  }

  /** What the category bar marks, when the tasks have this category. */
  selectedKey(taskKey: string): string {
    return this.isOpen ? ARREARS_KEY : taskKey;
  }

  /** Takes the choice of any category. Says whether it is one of the tasks, and so the view's own. */
  choose(key: string): boolean {
    if (key === ARREARS_KEY) void this.open();
    else this.leave();
    return key !== ARREARS_KEY;
  }

  /** Also drops an access check that still runs. */
  leave(): void {
    this.choices.dispose();
    this.setOpen(false);
  }

  /**
   * Follows what the login may see, and fetches the badge while the view is on show. Gives what
   * ends that and leaves the category.
   */
  follow(isOnShow = true): () => void {
    const checks = new LatestLoads();
    const stop = reaction(
      () => this.store.isVisible,
      (isVisible) => {
        const check = checks.begin();
        if (!isVisible) this.refuse();
        else if (isOnShow) void this.loadBadge(check);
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
    const isAllowed = await refreshBeforeArrearsCapabilityAccess();
    if (choice.late) return;
    if (isAllowed) this.setOpen(true);
    else this.refuse();
  }

  private async loadBadge(check: Load): Promise<void> {
    const isAllowed = await refreshBeforeArrearsCapabilityAccess();
    if (check.late) return;
    if (isAllowed) await this.store.prefetchBadgeTotal();
    // The check of a list that was opened meanwhile has overtaken this one, and holds.
    else if (!this.isOpen) this.store.clearAfterCapabilityHidden();
  }

  private refuse(): void {
    this.leave();
    this.store.clearAfterCapabilityHidden();
  }

  private setOpen(isOpen: boolean): void {
    this.isOpen = isOpen;
  }
}
