import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { TAB_STALENESS } from "@/core/async/polling";
import { shanghaiDay } from "@/core/date/businessDay";
import { type AskedPage, ReadPlace } from "@/core/list/ReadPlace";
import { RowMap } from "@/core/list/RowMap";
import { RefreshState } from "@/core/list/refreshState";
import { dataOf } from "@/core/reading/success";
import {
  type DataDashboard,
  type DigitalAssets,
  getDataDashboard,
  getInactiveFriends,
  type InactiveFriendItem,
  type InactiveFriendPage,
  type MetricSummary,
  type MetricType,
  type ServiceData,
  type WorkphoneIdentity,
} from "@/session/api/bff/metrics";
import { CommonStore } from "@/session/commonStore";
import { METRICS, mayBeMissing } from "../metrics";

const { Idle, HeaderRefreshing, FooterRefreshing, NoMoreData, Failure } = RefreshState;
const PAGE_SIZE = 20;

const real = {
  phoneSn: () => CommonStore.phoneSn,
  getDataDashboard,
  getInactiveFriends,
};

/**
 * The data tab: the service metrics of one business day, and the friends who have been inactive
 * for over a month. A failed load leaves what was there before.
 */
export class DataDashboardStore {
  digitalAssets: DigitalAssets | null = null;
  serviceData: ServiceData | null = null;
  /** The business day that the figures are for. */
  statDate: string | null = null;
  generatedAt: string | null = null;
  workphoneIdentity: WorkphoneIdentity | null = null;

  inactiveTotal = 0;
  /** Both the screen's pull-down and the paging of the inactive friends. */
  inactiveRefreshState = Idle;

  loading = false;
  /** When the last dashboard came; 0 before the first. */
  lastFetchTime = 0;
  /** A dashboard was asked for and none has ever come. */
  isUnavailable = false;

  private readonly inactive = new RowMap<InactiveFriendItem>();
  private readonly place = new ReadPlace({ pageSize: PAGE_SIZE, datas: this.inactive });
  private readonly loads = new LatestLoads();
  private reloadWaits = false;

  constructor(
    private readonly now: () => number = Date.now,
    private readonly needs = real,
  ) {
    makeAutoObservable<this, "inactive" | "place" | "loads" | "reloadWaits" | "now" | "needs">(
      this,
      {
        digitalAssets: observableRef,
        serviceData: observableRef,
        workphoneIdentity: observableRef,
        inactive: false,
        place: false,
        loads: false,
        reloadWaits: false,
        now: false,
        needs: false,
      },
      { autoBind: true },
    );
  }

  get inactiveFriends(): InactiveFriendItem[] {
    return Array.from(this.inactive.values());
  }

  /** Does nothing while a load runs, nor for fresh figures without `force` or `dayChanged`. */
  async load(force = false, dayChanged = false): Promise<void> {
    // The phone's clock may have been set back meanwhile.
    const age = Math.abs(this.now() - this.lastFetchTime);
    const isFresh = this.lastFetchTime > 0 && age < TAB_STALENESS.data;
    if (this.loading || (isFresh && !force && !dayChanged)) return;

    const load = this.loads.begin();
    this.loading = true;
    this.reloadWaits = false;
    this.inactiveRefreshState = force ? HeaderRefreshing : Idle;
    const dashboard = await this.fetchDashboard();
    if (load.late) return;
    runInAction(() => {
      this.loading = false;
      if (dashboard) this.show(dashboard);
      else this.keepLast();
    });
    if (this.reloadWaits) await this.refresh();
  }

  /** For each visit to the tab. After midnight in UTC+8 even fresh figures are out of date. */
  refreshIfStale(): Promise<void> {
    return this.load(false, this.statDate !== shanghaiDay(this.now()));
  }

  refresh(): Promise<void> {
    return this.load(true);
  }

  /** For a metric detail that has closed. A running load may be older, so another follows it. */
  async refreshAfterDetail(): Promise<void> {
    if (this.loading) this.reloadWaits = true;
    else await this.refresh();
  }

  async loadMoreInactive(): Promise<void> {
    const isBusy = this.loading || this.inactiveRefreshState === FooterRefreshing;
    if (isBusy || this.place.isAtEnd) return;

    const load = this.loads.join();
    this.inactiveRefreshState = FooterRefreshing;
    try {
      await this.place.readOn(async (pageIndex) => {
        const request = { pageIndex, pageSize: PAGE_SIZE };
        const data = dataOf(await this.needs.getInactiveFriends(request));
        return load.late ? undefined : this.inactivePage(data ?? {});
      });
      if (!load.late) this.showPlace();
    } catch {
      if (load.late) return;
      runInAction(() => {
        this.inactiveRefreshState = Failure;
      });
    }
  }

  /** Puts a value that the metric's detail has just read on the card. Returns whether it did. */
  applyMetricSummary(
    metricType: MetricType,
    baseDate: string | null | undefined,
    summary: MetricSummary | null | undefined,
  ): boolean {
    if (!summary || !this.statDate || baseDate !== this.statDate) return false;
    const { block, field } = METRICS[metricType];
    const values = this[block];
    if (!values || (summary.displayValue === null && !mayBeMissing(metricType))) return false;
    Object.assign(this, { [block]: { ...values, [field]: summary.displayValue } });
    return true;
  }

  private async fetchDashboard(): Promise<DataDashboard | null | undefined> {
    const phoneSn = this.needs.phoneSn()?.trim();
    try {
      return (await this.needs.getDataDashboard(phoneSn ? { phoneSn } : {})).data;
    } catch {
      return undefined;
    }
  }

  private show(dashboard: DataDashboard): void {
    this.digitalAssets = dashboard.digitalAssets ?? null;
    this.serviceData = dashboard.serviceData ?? null;
    this.statDate = dashboard.statDate || null;
    this.generatedAt = dashboard.generatedAt || null;
    this.workphoneIdentity = dashboard.workphoneIdentity ?? null;
    // The first page of the inactive friends comes with the dashboard.
    const { inactiveFriends: list, inactiveFriendsTotal: total = 0 } = dashboard;
    this.place.begin(this.inactivePage({ list, total }));
    this.showPlace();
    this.lastFetchTime = this.now();
    this.isUnavailable = false;
  }

  private keepLast(): void {
    this.workphoneIdentity = null;
    if (this.inactiveRefreshState === HeaderRefreshing) this.inactiveRefreshState = Idle;
    this.isUnavailable = this.lastFetchTime === 0;
  }

  private inactivePage({ list = [], total }: InactiveFriendPage): AskedPage {
    return {
      sent: { total, isLast: list.length === 0 },
      take: () => {
        for (const friend of list) this.inactive.set(String(friend.wxContactId), friend);
        this.inactiveTotal = total ?? this.inactiveTotal;
      },
    };
  }

  private showPlace(): void {
    this.inactiveRefreshState = this.place.isAtEnd ? NoMoreData : Idle;
  }
}
