/*
 * Holds the figures and entries of the workbench's first page, each set in its own LoadedValue so
 * that one failure leaves the others alone. The `get…` methods send a request and file its answer,
 * and the getters turn what is filed into something that can be shown, with zeros, false or an
 * empty cycle until there is an answer. Tabs and entries are computed from the user's role and
 * these values. The owner calls `refresh` for the periods and entries, `loadCounts` for the
 * figures, and `dispose` at the end.
 */
import { action, computed, makeObservable, observable, observableRef } from "mobx";
import { LoadedValue } from "@/core/async/LoadedValue";
import { deviceInfo } from "@/core/platform/device";
import { isManager } from "@/session/roles";
import {
  type CheckCycle,
  type FollowCounts,
  type FormalCounts,
  homeApi,
  type PeriodCounts,
} from "./api";
import { type HomeTab, hasDailyFigures, headerTabs } from "./homeTabs";
import { type PeriodTab, periodTabs } from "./page/periodTabs";
import { offeredEntries, type QuickEntry } from "./page/quickAccess";

/**
 * These zeros also stand in while nothing is known, so a view that must tell "none" from "unknown"
 * has to ask `follows.isUnknown`.
 */
const NO_FOLLOWS = {
  beFollowedCount: 0,
  followCount: 0,
  readyForFormalCount: 0,
  potentialCount: 0,
};
const NO_CUSTOMERS = { toServerNum: 0, overdueNum: 0, toJoinNum: 0, formalUserNum: 0 };
const NO_CHANGES = { allCount: 0, deepFollowCount: 0, newCustomerCount: 0 };

/** What the workbench's first page and its header show. Each set of figures loads separately. */
export class HomePageStore {
  /**
   * A position in `statTabList`, not a date range: the dates behind it move on with the calendar.
   */
  staticTabIndex = 0;
  statTabList: PeriodTab[] = [];

  readonly follows = new LoadedValue<FollowCounts>();
  readonly customers = new LoadedValue<FormalCounts>();
  readonly changes = new LoadedValue<PeriodCounts>();
  private readonly mayEnterMarkets = new LoadedValue<boolean>();
  private readonly cycle = new LoadedValue<CheckCycle>();

  constructor() {
    makeObservable(this, {
      staticTabIndex: observable,
      statTabList: observableRef,
      headerTabItems: computed,
      quickAccessList: computed,
      setStatTabList: action,
      choosePeriod: action,
    });
  }

  get panelData(): FollowCounts {
    return this.follows.value ?? NO_FOLLOWS;
  }

  get formalPanelData(): FormalCounts {
    return this.customers.value ?? NO_CUSTOMERS;
  }

  get staticData(): PeriodCounts {
    return this.changes.value ?? NO_CHANGES;
  }

  /**
   * False until the server has said yes, so the entries that need it appear late rather than
   * vanish.
   */
  get showQuickAccess(): boolean {
    return this.mayEnterMarkets.value ?? false;
  }

  /** Has an id while a check of the digital assets is open. */
  get currentDigitalAssetData(): CheckCycle {
    return this.cycle.value ?? {};
  }

  get isLeader(): boolean {
    return isManager();
  }

  get visibleDailyEntry(): boolean {
    return hasDailyFigures();
  }

  get headerTabItems(): HomeTab[] {
    return headerTabs();
  }

  get userOptions() {
    return [
      { key: "assistant", name: "知识库" },
      { key: "version", name: `v${deviceInfo().appVersion}` },
      { key: "exit", name: "退出登录" },
    ] as const;
  }

  get quickAccessList(): QuickEntry[] {
    return offeredEntries({
      mayEnterMarkets: this.showQuickAccess,
      isCheckOpen: Boolean(this.currentDigitalAssetData.id),
    });
  }

  /** Reloads the periods and the entries. */
  readonly refresh = (): void => {
    // The two requests are not awaited; the entries change as each answer comes in.
    this.setStatTabList();
    this.getMarketEntryPermission();
    this.checkDigitalAssetCurrent();
  };

  async loadCounts(): Promise<void> {
    await Promise.all([this.getFollowStat(), this.getFormalStat(), this.getStaticData()]);
  }

  setStatTabList(): void {
    this.statTabList = periodTabs();
  }

  choosePeriod(index: number): Promise<void> {
    // The index must be set first, because `getStaticData` reads the dates from it.
    this.staticTabIndex = index;
    return this.getStaticData();
  }

  async getFollowStat(): Promise<void> {
    // An answer may lack fields, and those keep their present value: with 5 follows and 3
    // potential customers known, an answer with only `followCount` 77 gives 77 and 3. `panelData`
    // is read when the answer arrives, not when the request is sent.
    await this.follows.load(homeApi.followCounts().then((got) => ({ ...this.panelData, ...got })));
  }

  async getFormalStat(): Promise<void> {
    const request = homeApi.formalCounts();
    await this.customers.load(request.then((got) => ({ ...this.formalPanelData, ...got })));
  }

  async getStaticData(): Promise<void> {
    // The home can stay open overnight.
    this.setStatTabList();
    // An index without a tab leaves both dates undefined.
    const { createdDateBegin, createdDateEnd } = this.statTabList[this.staticTabIndex]?.item ?? {};
    const days = { createdDateBegin, createdDateEnd };
    const request = homeApi.periodCounts(days);
    await this.changes.load(
      request.then((got) => got ?? this.staticData),
      days,
    );
  }

  async getMarketEntryPermission(): Promise<void> {
    const request = homeApi.marketPermission();
    // An answer without data keeps the last known permission; one with data counts as a yes only
    // if `val` is true.
    await this.mayEnterMarkets.load(
      request.then((got) => (got ? got.val === true : this.showQuickAccess)),
    );
  }

  /**
   * Returns the answer to its own request, even if there is a newer one; after a failure, the last
   * cycle that is known.
   */
  async checkDigitalAssetCurrent(): Promise<CheckCycle> {
    const request = homeApi.checkCycle();
    // One request serves both the store and the caller. A failure doesn't throw here, so the line
    // below is still reached and can fall back on the stored cycle.
    await this.cycle.load(request);
    return request.catch(() => this.currentDigitalAssetData);
  }

  readonly scanRefundEnroll = (code: object): Promise<unknown> => homeApi.refund(code);

  dispose(): void {
    const { follows, customers, changes, mayEnterMarkets, cycle } = this;
    // A new LoadedValue field has to be added to this list as well.
    for (const value of [follows, customers, changes, mayEnterMarkets, cycle]) value.dispose();
  }
}
