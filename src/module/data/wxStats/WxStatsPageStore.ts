import { makeAutoObservable, reaction, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { WxStatsCustomerListStore } from "./WxStatsCustomerListStore";
import { showLoadFailure, WxStatsStore } from "./WxStatsStore";

/** The list shows its own failures, each with a way to try again. */
const leaveToList = () => {};

/** One visit of the page: it loads the figures and keeps the customer list on the same choice. */
export class WxStatsPageStore {
  refreshing = false;
  readonly customers = new WxStatsCustomerListStore();

  private readonly loads = new LatestLoads();
  private stopWatching = () => {};

  constructor(readonly stats = new WxStatsStore()) {
    makeAutoObservable<this, "loads" | "stopWatching">(
      this,
      { stats: false, customers: false, loads: false, stopWatching: false },
      { autoBind: true },
    );
  }

  get refreshState(): RefreshState {
    if (this.refreshing) return RefreshState.HeaderRefreshing;
    return this.customers.paging.refreshState(this.customers.isNoMoreData);
  }

  /** Once, when the page first shows. */
  open(): Promise<void> {
    const reloadList = () => {
      this.passScopeToList();
      this.customers.reload().catch(leaveToList);
    };
    // `scope` stays the same object as long as its three values do.
    this.stopWatching = reaction(() => this.stats.scope, reloadList, { fireImmediately: true });
    return this.loadInitialData().catch(showLoadFailure);
  }

  private async loadInitialData(): Promise<void> {
    const visit = this.loads.join();
    await this.stats.loadStaffList();
    if (visit.late) return;
    await this.stats.loadAllData();
    if (visit.late) return;
    this.passScopeToList();
    // The second load since the page opened, so that the list is no older than the figures above.
    await this.customers.loadFirstPage();
  }

  private passScopeToList(): void {
    const { startDate, endDate, staffId } = this.stats;
    this.customers.setQueryParams(startDate, endDate, staffId);
  }

  async handleRefresh(): Promise<void> {
    this.refreshing = true;
    try {
      await Promise.all([this.stats.loadAllData(), this.customers.reload()]);
    } catch (error) {
      toast.show(failureText(error, "刷新失败"));
    }
    runInAction(() => {
      this.refreshing = false;
    });
  }

  /** The next page, or the one that has failed. */
  async handleLoadMore(): Promise<void> {
    const { customers } = this;
    if (customers.paging.failed === "first") await customers.loadFirstPage().catch(leaveToList);
    else if (customers.datas.size > 0 && !customers.isNoMoreData) {
      await customers.loadMore().catch(leaveToList);
    }
  }

  dispose(): void {
    this.stopWatching();
    this.loads.dispose();
    this.stats.dispose();
    this.customers.dispose();
  }
}
