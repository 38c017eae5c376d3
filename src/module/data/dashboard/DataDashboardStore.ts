import { makeAutoObservable, observableRef, runInAction, when } from "mobx";
import type { Load } from "@/core/async/latest";
import { TAB_STALENESS } from "@/core/async/polling";
import { shanghaiDay } from "@/core/date/businessDay";
import { PagedRows, type RowsPage } from "@/core/list/PagedRows";
import { RefreshState } from "@/core/list/refreshState";
import { refused } from "@/core/log/failure";
import { dataOf } from "@/core/reading/success";
import {
  type DataDashboard,
  type DigitalAssets,
  getDataDashboard,
  getInactiveFriends,
  type InactiveFriendItem,
  type MetricSummary,
  type MetricType,
  type ServiceData,
  type WorkphoneIdentity,
} from "@/session/api/bff/metrics";
import { CommonStore } from "@/session/commonStore";
import { METRICS, mayBeMissing } from "../metrics";

const real = {
  phoneSn: () => CommonStore.phoneSn,
  getDataDashboard,
  getInactiveFriends,
};

type FriendsPage = RowsPage<InactiveFriendItem>;

class InactiveFriends extends PagedRows<InactiveFriendItem> {
  constructor(
    private readonly needs: typeof real,
    private readonly show: (dashboard: DataDashboard) => void,
  ) {
    super();
  }

  /** A refresh gets the first page with the dashboard. */
  protected fetchPage(pageIndex: number, load: Load): Promise<FriendsPage> {
    const isFirst = this.refreshing && pageIndex === 1;
    return isFirst ? this.fetchDashboard(load) : this.fetchFriends(pageIndex);
  }

  private async fetchDashboard(load: Load): Promise<FriendsPage> {
    const phoneSn = this.needs.phoneSn()?.trim();
    const { data: dashboard } = await this.needs.getDataDashboard(phoneSn ? { phoneSn } : {});
    if (!dashboard) throw refused("data", new Error("data_dashboard_required"));
    const { inactiveFriends: rows = [], inactiveFriendsTotal: total = 0 } = dashboard;
    if (!load.late) {
      // The figures don't wait for the friends' later pages, which may fail or come without a total.
      runInAction(() => {
        this.snapshotTotal = total;
        this.show(dashboard);
      });
    }
    return { rows, total };
  }

  private async fetchFriends(pageIndex: number): Promise<FriendsPage> {
    const request = { pageIndex, pageSize: this.pageSize };
    const data = dataOf(await this.needs.getInactiveFriends(request));
    const { list: rows = [], total = this.total } = data ?? {};
    return { rows, total };
  }

  protected keyOf(friend: InactiveFriendItem): string {
    return String(friend.wxContactId);
  }
}

/**
 * The data tab: the service metrics of one business day, and the friends who have been inactive
 * for over a month. A failed load keeps the figures and the friends, but not `workphoneIdentity`.
 */
export class DataDashboardStore {
  digitalAssets: DigitalAssets | null = null;
  serviceData: ServiceData | null = null;
  /** The business day that the figures are for. */
  statDate: string | null = null;
  generatedAt: string | null = null;
  workphoneIdentity: WorkphoneIdentity | null = null;

  /** When the last dashboard came; 0 before the first. */
  lastFetchTime = 0;
  /** A dashboard was asked for and none has ever come. */
  isUnavailable = false;

  private readonly friends: InactiveFriends;
  /** The running load follows a pull or a closed metric's detail, so the list shows it. */
  private isForced = false;
  private reloadWaits = false;

  constructor(
    private readonly now: () => number = Date.now,
    needs = real,
  ) {
    this.friends = new InactiveFriends(needs, (dashboard) => this.show(dashboard));
    makeAutoObservable<this, "friends" | "reloadWaits" | "now">(
      this,
      {
        digitalAssets: observableRef,
        serviceData: observableRef,
        workphoneIdentity: observableRef,
        friends: false,
        reloadWaits: false,
        now: false,
      },
      { autoBind: true },
    );
  }

  get loading(): boolean {
    return this.friends.refreshing;
  }

  get inactiveFriends(): InactiveFriendItem[] {
    return this.friends.rows;
  }

  get inactiveTotal(): number {
    return this.friends.total;
  }

  /** Both the screen's pull-down and the paging of the inactive friends. */
  get inactiveRefreshState(): RefreshState {
    return this.loading && !this.isForced ? RefreshState.Idle : this.friends.refreshState;
  }

  /**
   * Does nothing while a load runs, nor for fresh figures without `force` or `dayChanged`. Unless
   * the user pulls the list, the reader's place among the friends is kept.
   */
  async load(force = false, dayChanged = false, keepsPlace = !force): Promise<void> {
    // The phone's clock may have been set back meanwhile.
    const age = Math.abs(this.now() - this.lastFetchTime);
    const isFresh = this.lastFetchTime > 0 && age < TAB_STALENESS.data;
    if (this.loading || (isFresh && !force && !dayChanged)) return;

    this.isForced = force;
    this.reloadWaits = false;
    const { accepted } = await this.friends.refresh(keepsPlace);
    if (this.friends.error) this.keepLast();
    else if (!accepted) return;
    if (this.reloadWaits) await this.refreshAfterDetail();
  }

  /**
   * For each visit to the tab; resolves to false after a failure. After midnight in UTC+8 even fresh
   * figures are out of date.
   */
  async refreshIfStale(): Promise<boolean> {
    await this.load(false, this.statDate !== shanghaiDay(this.now()));
    return !this.friends.error;
  }

  refresh(): Promise<void> {
    return this.load(true);
  }

  /** For a metric detail that has closed. A running load may be older, so another follows it. */
  async refreshAfterDetail(): Promise<void> {
    if (this.loading) this.reloadWaits = true;
    else await this.load(true, false, true);
  }

  async loadMoreInactive(): Promise<void> {
    // The list shows nothing of a load by itself, and asks for more only once.
    if (this.loading) await when(() => !this.loading);
    await this.friends.loadMore();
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

  private show(dashboard: DataDashboard): void {
    this.digitalAssets = dashboard.digitalAssets ?? null;
    this.serviceData = dashboard.serviceData ?? null;
    this.statDate = dashboard.statDate || null;
    this.generatedAt = dashboard.generatedAt || null;
    this.workphoneIdentity = dashboard.workphoneIdentity ?? null;
    this.lastFetchTime = this.now();
    this.isUnavailable = false;
  }

  private keepLast(): void {
    this.workphoneIdentity = null;
    this.isUnavailable = this.lastFetchTime === 0;
  }
}
