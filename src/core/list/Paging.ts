import { action, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads, type Load } from "../async/latest";
import { RefreshState } from "./refreshState";

export type Page = "first" | "next";
type Work = (load: Load) => Promise<unknown>;

/** What `useFlatListRefresh` drives. Both loads reject with an error to show to the user. */
export interface PagedStore {
  readonly paging: Paging;
  readonly isNoMoreData: boolean;
  /** Begins the list at its top, or keeps the rows and the reader's place until it is loaded. */
  reload(keepsPlace?: boolean): Promise<unknown>;
  loadMore(): Promise<unknown>;
}

/**
 * How far the loading of one list has come, whoever asked for it. `ListBaseStore` has one; a store
 * that keeps its rows another way takes its own:
 *
 *     reload() {
 *       return this.paging.first(async (load) => {
 *         const data = dataOf(await fetchPage(1));
 *         if (!load.late) this.show(data); // an action that ends with `this.paging.accept()`
 *       });
 *     }
 */
export class Paging {
  readonly loads = new LatestLoads();
  /** The page whose load failed, until one is accepted. */
  failed: Page | undefined = undefined;
  /** Pages accepted since the list was last emptied. */
  accepted = 0;
  private running: { page: Page; load: Load; end: Promise<void> } | undefined = undefined;

  constructor() {
    makeObservable<this, "running">(this, {
      failed: observable,
      accepted: observable,
      running: observableRef,
      accept: action,
      fail: action,
      forget: action,
      finish: action,
    });
  }

  /** What the list shows. */
  refreshState(isNoMoreData: boolean): RefreshState {
    if (this.running?.page === "next") return RefreshState.FooterRefreshing;
    if (this.running) return RefreshState.Waiting;
    if (this.failed) return RefreshState.Failure;
    if (this.accepted === 0) return RefreshState.Waiting;
    return isNoMoreData ? RefreshState.NoMoreData : RefreshState.Idle;
  }

  /** Makes every earlier load late; the failure of a late load is not reported. */
  first(work: Work): Promise<void> {
    return this.run("first", this.loads.begin(), work);
  }

  /** While another page is loading, requests nothing and completes with that load. */
  next(work: Work): Promise<void> {
    if (this.running && !this.running.load.late) return this.running.end;
    return this.run("next", this.loads.join(), work);
  }

  /** The store has taken a page, with rows or without. */
  accept(): void {
    this.accepted += 1;
    this.failed = undefined;
  }

  fail(page: Page): void {
    if (this.failed !== "first") this.failed = page;
  }

  /** The store has emptied the list itself: it shows as waiting, not as empty. */
  forget(): void {
    this.accepted = 0;
    this.failed = undefined;
  }

  private run(page: Page, load: Load, work: Work): Promise<void> {
    const end = work(load).then(
      () => this.finish(load),
      (error) => {
        if (!load.late) this.fail(page);
        this.finish(load);
        if (!load.late) throw error;
      },
    );
    runInAction(() => {
      this.running = { page, load, end };
    });
    return end;
  }

  /** Ends the load early. Called in the action that shows the rows, it saves a second render. */
  finish(load: Load): void {
    if (this.running?.load === load) this.running = undefined;
  }
}
