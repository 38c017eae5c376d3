import { action, makeObservable, observable, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { TEN_MINUTES_MS } from "@/session/returnToApp";
import type { ArrearsStore } from "./ArrearsStore";
import type { ArrearsRow } from "./adapters";
import { shareArrearsBill } from "./statement/shareArrearsBill";

type FilterSheet = "period" | "shop" | "seller";

/** Why there is no list to show. */
export type FilterTrouble = "loading" | "unavailable" | "failed";

/** One opening of the arrears category. The store, with its filters, outlives it. */
export class ArrearsVisit {
  filtersLoading = true;
  /** Each rise collapses every expanded amount. `renewIfOld` doesn't raise it. */
  amountDisplayVersion = 0;
  sheet: FilterSheet | undefined = undefined;
  /** One statement is made at a time. */
  sharingCustomerId: string | undefined = undefined;

  private filterLoadFailed = false;
  private hasEnded = false;
  private readonly shares = new LatestLoads();

  /** `refresh` is the list's own, which shows the loading state and reports a failure. */
  constructor(
    readonly store: ArrearsStore,
    private readonly refresh: () => Promise<boolean>,
  ) {
    makeObservable<this, "filterLoadFailed" | "reloadList" | "showFilterLoad">(this, {
      filtersLoading: observable,
      filterLoadFailed: observable,
      amountDisplayVersion: observable,
      sheet: observable,
      sharingCustomerId: observable,
      showSheet: action,
      confirm: action,
      reloadList: action,
      showFilterLoad: action,
    });
  }

  dispose(): void {
    this.hasEnded = true;
    this.shares.dispose();
  }

  /** An empty shop list counts as a failed one. */
  get trouble(): FilterTrouble | undefined {
    if (this.filtersLoading) return "loading";
    if (!this.store.businessAvailable) return "unavailable";
    return this.filterLoadFailed || this.store.shopOptions.length === 0 ? "failed" : undefined;
  }

  get hasSingleShop(): boolean {
    return this.store.filtersReady && !this.filterLoadFailed && this.store.shopOptions.length === 1;
  }

  get offersSellers(): boolean {
    return this.store.sellerAvailable && this.store.filtersReady && this.trouble !== "unavailable";
  }

  get isReady(): boolean {
    return !this.filtersLoading && this.store.filtersReady;
  }

  async start(): Promise<void> {
    const operation = trackResultUse(UsageFeature.ARREARS);
    const isLoaded = await this.loadFilters();
    if (!this.hasEnded) trackResult(UsageFeature.ARREARS, operation, isLoaded);
  }

  /** Reloads the list, or the filters if any of them is missing. */
  pullDown = async (): Promise<boolean> => {
    if (this.filtersLoading) return false;
    return this.store.hasAllFilters ? this.reloadList() : this.loadFilters();
  };

  /**
   * For a list that stays open: a customer who has paid meanwhile mustn't be dunned. Resolves to
   * false if the old rows had to stay.
   */
  renewIfOld = async (): Promise<boolean> => {
    const { store } = this;
    // The phone's clock may have been set back meanwhile.
    const isOld = Math.abs(Date.now() - store.loadedAt) >= TEN_MINUTES_MS;
    if (!isOld || !store.loadedAt || !this.isReady) return true;
    return store.reload(true).then(
      () => true,
      () => false,
    );
  };

  pressShop(): void {
    if (this.store.filtersReady && this.store.shopOptions.length > 0) this.showSheet("shop");
    else void this.loadFilters();
  }

  showSheet(sheet: FilterSheet | undefined): void {
    this.sheet = sheet;
  }

  /** The open sheet's "确定": `change` hands its choice to the store. */
  confirm(change: () => void): void {
    if (!this.sheet) return;
    this.sheet = undefined;
    change();
    void this.reloadList();
  }

  share = async (row: ArrearsRow): Promise<void> => {
    if (this.sharingCustomerId !== undefined || !this.store.canShareStatement) return;
    const mark = action((customerId: string | undefined) => {
      this.sharingCustomerId = customerId;
    });
    mark(row.customerId);
    await shareArrearsBill(row, this.store, this.shares.begin()).finally(() => mark(undefined));
  };

  private async loadFilters(): Promise<boolean> {
    this.showFilterLoad("running");
    const outcome = await this.store.loadFilterCandidates().then(
      () => "done" as const,
      () => "failed" as const,
    );
    // In one step, so that the list doesn't look empty between the two loads.
    return runInAction(() => {
      this.showFilterLoad(outcome);
      // No reload after leaving: its toast or alert would show over the tasks.
      return outcome === "done" && this.store.canLoadList && !this.hasEnded && this.reloadList();
    });
  }

  private showFilterLoad(state: "running" | "done" | "failed"): void {
    if (state === "running") this.amountDisplayVersion += 1;
    this.filtersLoading = state === "running";
    this.filterLoadFailed = state === "failed";
  }

  private reloadList(): Promise<boolean> {
    this.amountDisplayVersion += 1;
    return this.refresh();
  }
}
