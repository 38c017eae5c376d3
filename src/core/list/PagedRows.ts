import { action, computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads, type Load } from "../async/latest";
import { sentCount } from "../reading/answer";
import { type AskedPage, ReadPlace, type SentPage } from "./ReadPlace";
import { RowMap } from "./RowMap";
import { RefreshState } from "./refreshState";

export type LoadPhase = "refresh" | "loadMore";

export interface RowsPage<Row> {
  rows: Row[];
  /** The server's own count. */
  total: number;
  /** How many rows the server sent, if the phone has changed them. */
  count?: number;
  /** Nothing follows, whatever the total says. */
  isLast?: boolean;
}

/** A load that wasn't made, or was overtaken, is not accepted and has no error. */
export type LoadResult =
  { accepted: true; queryKey: string; total: number } | { accepted: false; error?: Error };

/**
 * A paged list that holds each row once: a later copy replaces the earlier one. Its loads never
 * throw; they set `error` and also return it. The rows stay until the answer of a refresh replaces
 * them.
 *
 * It doesn't load through `Paging`, which keeps a failure until a page is accepted and ends an
 * overtaken load like an accepted one. Here a retry hides the failure at once, and the caller has
 * to know whether its page came.
 */
export abstract class PagedRows<Row, Page extends RowsPage<Row> = RowsPage<Row>> {
  readonly pageSize = 20;
  readonly datas = new RowMap<Row>();
  /** Rows on the server, by the last answer. */
  snapshotTotal = 0;
  error: Error | null = null;
  errorPhase: LoadPhase | null = null;
  /** The query whose first page is held. */
  acceptedQueryKey: string | null = null;
  protected readonly place = new ReadPlace(this.datas);
  protected readonly loads = new LatestLoads();
  private running: { phase: LoadPhase; load: Load } | null = null;

  constructor() {
    makeObservable<this, "running">(this, {
      snapshotTotal: observable,
      error: observableRef,
      errorPhase: observable,
      acceptedQueryKey: observable,
      running: observableRef,
      rows: computed,
      invalidate: action,
    });
  }

  protected abstract fetchPage(pageIndex: number, load: Load): Promise<Page>;
  /** `place` is the row's position, from which a row without an id gets its key. */
  protected abstract keyOf(row: Row, place: number): string;

  /** After changing a field that this key is made of, call `invalidate`. */
  get currentQueryKey(): string {
    return "";
  }

  get rows(): Row[] {
    return Array.from(this.datas.values());
  }

  get total(): number {
    return this.snapshotTotal;
  }

  get refreshing(): boolean {
    return this.running?.phase === "refresh";
  }

  get loading(): boolean {
    return this.running?.phase === "loadMore";
  }

  get isBusy(): boolean {
    return this.running !== null;
  }

  /** What the list shows. */
  get refreshState(): RefreshState {
    if (this.refreshing) return RefreshState.HeaderRefreshing;
    if (this.loading) return RefreshState.FooterRefreshing;
    if (this.rows.length === 0) return RefreshState.Idle;
    if (this.errorPhase === "loadMore") return RefreshState.Failure;
    return this.hasMore ? RefreshState.Idle : RefreshState.NoMoreData;
  }

  get isAnswered(): boolean {
    return this.acceptedQueryKey === this.currentQueryKey;
  }

  get hasMore(): boolean {
    return this.acceptedQueryKey === null || !this.place.isAtEnd;
  }

  get canLoadMore(): boolean {
    return !this.isBusy && this.isAnswered && this.hasMore;
  }

  /** Loads the first page, or keeps the reader's place. What was asked for earlier is dropped. */
  refresh(keepsPlace = false): Promise<LoadResult> {
    return this.run("refresh", this.loads.begin(), async (load, queryKey) => {
      const show = await this.place.readAnew(this.pageLoader(load, true), keepsPlace);
      if (!show || load.late) return;
      runInAction(() => {
        show();
        this.acceptedQueryKey = queryKey;
      });
    });
  }

  /** After a failure it asks for the same page again. */
  async loadMore(): Promise<LoadResult> {
    if (!this.canLoadMore) return { accepted: false };
    return this.run("loadMore", this.loads.join(), (load) =>
      this.place.readOn(this.pageLoader(load)),
    );
  }

  private pageLoader(load: Load, isRefresh = false) {
    return async (pageIndex: number): Promise<AskedPage | undefined> => {
      const page = await this.fetchPage(pageIndex, load);
      if (load.late) return undefined;
      const isFirst = isRefresh && pageIndex === 1;
      return { sent: sentPage(page), take: () => this.takePage(page, isFirst) };
    };
  }

  /** Drops the answers that are on their way, and the last failure. */
  invalidate(): void {
    this.loads.dispose();
    this.running = null;
    this.error = null;
    this.errorPhase = null;
  }

  dispose(): void {
    this.invalidate();
  }

  /** A subclass takes here whatever else its pages carry. */
  protected takePage(page: Page, replace: boolean): void {
    if (replace) this.datas.clear();
    const held = this.datas.size;
    for (const [n, row] of page.rows.entries()) this.datas.set(this.keyOf(row, held + n), row);
    this.snapshotTotal = page.total;
  }

  private async run(
    phase: LoadPhase,
    load: Load,
    work: (load: Load, queryKey: string) => Promise<void>,
  ): Promise<LoadResult> {
    const queryKey = this.currentQueryKey;
    runInAction(() => {
      this.running = { phase, load };
      this.error = null;
      this.errorPhase = null;
    });
    const error = await work(load, queryKey).then(() => undefined, toError);
    return runInAction(() => {
      if (this.running?.load === load) this.running = null;
      if (load.late) return { accepted: false };
      if (error) {
        this.error = error;
        this.errorPhase = phase;
        return { accepted: false, error };
      }
      return { accepted: true, queryKey, total: this.snapshotTotal };
    });
  }
}

function sentPage({ rows, total, count = sentCount(rows), isLast }: RowsPage<unknown>): SentPage {
  return { count, total, isLast };
}

const toError = (failure: unknown): Error =>
  failure instanceof Error ? failure : new Error(String(failure));
