/*
 * Loads a complete list once, keeps it sorted in `allData` and reveals it in `dataList` one page
 * at a time. A fetch or a new sorting goes back to the first page, and the footer adds the next
 * slice after a short wait. Two LatestLoads guard the waiting steps: beginning a new load makes
 * the earlier one late, and late results are dropped. `refreshState` tells the screen what is
 * running and also decides whether the footer reveals rows or fetches again.
 */
import { action, computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "../async/latest";
import { sleep } from "../async/sleep";
import { toast } from "../look/toast";
import { failureText } from "../reading/failureText";
import { RefreshState } from "./refreshState";
import { getSortValue, type SortDirection, sortRows } from "./sortValue";

/** How long the footer shows "loading" before the next rows, which are on the phone already. */
const REVEAL_MS = 500;

export interface FullAnswer<Row> {
  data?: { rows?: Row[] | null } | null;
}

/** A list that the server gives whole: sorted on the phone and shown page by page. */
export class FullDataListBaseStore<
  // biome-ignore lint/suspicious/noExplicitAny: rows differ from list to list
  Row extends object = Record<string, any>,
> {
  /**
   * Observed by reference only, so a change must assign a new array; pushing into this one would
   * notify nobody.
   */
  allData: Row[] = [];
  /** The rows shown so far. */
  dataList: Row[] = [];
  refreshState = RefreshState.Idle;
  pageSize = 20;
  currentPage = 1;
  errorMessage = "";
  /** Empty for the server's order. */
  sortKey = "";
  sortDirection: SortDirection = "desc";

  /**
   * Kept apart from `reveals`, so that sorting can cancel a waiting page without dropping a fetch
   * under way.
   */
  protected readonly fetches = new LatestLoads();
  private readonly reveals = new LatestLoads();

  constructor() {
    makeObservable(this, {
      allData: observableRef,
      dataList: observableRef,
      refreshState: observable,
      pageSize: observable,
      currentPage: observable,
      errorMessage: observable,
      sortKey: observable,
      sortDirection: observable,
      totalCount: computed,
      totalPages: computed,
      hasMoreData: computed,
      isEmpty: computed,
      dataSource: computed,
      sortAllData: action,
      setSorting: action,
      resetPagination: action,
      updateRefreshState: action,
      clear: action,
    });
  }

  get totalCount(): number {
    return this.allData.length;
  }

  get totalPages(): number {
    return Math.ceil(this.allData.length / this.pageSize);
  }

  get hasMoreData(): boolean {
    return this.currentPage < this.totalPages;
  }

  get isEmpty(): boolean {
    return this.allData.length === 0;
  }

  get dataSource(): Row[] {
    return this.dataList;
  }

  fetchDataFromApi(): Promise<FullAnswer<Row>> {
    return Promise.reject(new Error("fetchDataFromApi must be implemented by subclass"));
  }

  /**
   * A failure ends in `refreshState`, `errorMessage` and a toast, not in a rejection, so callers
   * have to read the state. The old rows stay.
   */
  async fetchAllData(): Promise<void> {
    const load = this.fetches.begin();
    // Makes a waiting reveal late; otherwise it would add rows and overwrite the refreshing state
    // in the middle of this load.
    this.reveals.begin();
    runInAction(() => {
      this.refreshState = RefreshState.HeaderRefreshing;
      this.errorMessage = "";
    });
    try {
      const data = (await this.fetchDataFromApi())?.data;
      // A newer fetch or `clear` owns the state by now, so this answer may touch neither the rows
      // nor the toast.
      if (load.late) return;
      if (!data) throw new Error("数据加载失败，请重试");
      runInAction(() => {
        this.allData = Array.isArray(data.rows) ? data.rows : [];
        // Sorting comes before paging, because `resetPagination` cuts the first page out of
        // `allData`.
        this.sortAllData();
        this.resetPagination();
        // Replaces the NoMoreData that `resetPagination` sets for a list of one page. The footer
        // can then ask once more, and that request sets the end.
        this.refreshState = RefreshState.Idle;
      });
      toast.dismiss();
    } catch (error) {
      if (load.late) return;
      const message = failureText(error, "加载失败，请重试");
      runInAction(() => {
        this.errorMessage = message;
        this.refreshState = RefreshState.Failure;
      });
      toast.show(message);
    }
  }

  sortAllData(): void {
    if (!this.sortKey) return;
    this.allData = sortRows(this.allData, this.sortKey, this.sortDirection, (value) =>
      this.getSortValue(value),
    );
  }

  /** Choosing the same field again reverses the direction. */
  setSorting(field: string, direction: SortDirection = "desc"): void {
    // The `direction` argument counts only for a new field. Pressing "n" twice gives "desc" and
    // then "asc".
    if (field === this.sortKey) {
      this.sortDirection = this.sortDirection === "asc" ? "desc" : "asc";
    } else {
      this.sortKey = field;
      this.sortDirection = direction;
    }
    this.sortAllData();
    // Without rows there is no page to go back to, and a failure would turn into "nothing there".
    if (!this.isEmpty) this.resetPagination();
  }

  resetPagination(): void {
    this.reveals.begin();
    this.currentPage = 1;
    this.dataList = this.getPaginatedData(1);
    this.updateRefreshState();
  }

  async loadNextPage(): Promise<void> {
    const { FooterRefreshing, NoMoreData } = RefreshState;
    if (this.refreshState === FooterRefreshing || this.refreshState === NoMoreData) return;
    const reveal = this.reveals.begin();
    runInAction(() => {
      this.refreshState = FooterRefreshing;
    });
    await sleep(REVEAL_MS);
    // The list was sorted, fetched again or cleared during the wait, so the next slice would no
    // longer fit the rows shown.
    if (reveal.late) return;
    runInAction(() => {
      const rows = this.getPaginatedData(this.currentPage + 1);
      if (rows.length > 0) {
        this.currentPage += 1;
        this.dataList = [...this.dataList, ...rows];
      }
      this.updateRefreshState();
    });
  }

  /**
   * Pages count from 1. With 45 rows, page 3 is slice(40, 60) and holds 5 rows; page 4 is empty.
   */
  getPaginatedData(page: number): Row[] {
    return this.allData.slice((page - 1) * this.pageSize, page * this.pageSize);
  }

  updateRefreshState(): void {
    // With 45 rows, page 2 gives 40 < 45 and stays Idle, while page 3 gives 60 and is the end. An
    // empty list is at its end at once.
    this.refreshState =
      this.currentPage * this.pageSize < this.allData.length
        ? RefreshState.Idle
        : RefreshState.NoMoreData;
  }

  handleHeaderRefresh(): Promise<void> {
    return this.fetchAllData();
  }

  /** After a failure the footer reloads the list, instead of showing more of the old rows. */
  handleFooterRefresh(): Promise<void> {
    return this.refreshState === RefreshState.Failure ? this.fetchAllData() : this.loadNextPage();
  }

  /**
   * Also makes running fetches and reveals late, so none of them fills the list again. The chosen
   * sorting stays for the next load.
   */
  clear(): void {
    this.fetches.begin();
    this.reveals.begin();
    this.allData = [];
    this.dataList = [];
    this.currentPage = 1;
    this.refreshState = RefreshState.Idle;
    this.errorMessage = "";
  }

  getSortValue(value: unknown): unknown {
    return getSortValue(value);
  }
}
