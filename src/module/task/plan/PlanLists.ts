import { action, computed, makeObservable, observable, observableRef } from "mobx";
import { LatestLoads, type Load } from "@/core/async/latest";
import { failureText } from "@/core/reading/failureText";
import { compareDecimals } from "@/core/reading/ids";
import { recordTaskLoad } from "@/core/usage/taskLoadReceipts";
import type { TaskIdentity } from "@/session/identity";
import { isBossSummaryKey, usesNamedBossTypes } from "../categories/bossTypes";
import { categoryFilter } from "../categories/categories";
import type { PlanLink, PlanTransport } from "./planLink";
import {
  asPlanPage,
  type CategoryCount,
  checkedPage,
  countsWithout,
  hasPageAfter,
  joinPages,
  oneLess,
  PAGE_SIZE,
  type PlanPage,
  pageWithout,
} from "./planPage";
import type { PlanView } from "./protocol/planApi";
import type { TaskPlanContext } from "./protocol/planContext";
import type { PlanActionEntry } from "./protocol/planEntry";
import { reasonCodeOf } from "./protocol/planError";
import type { PlanItem } from "./protocol/planItem";
import type { PlanReceipt } from "./protocol/planReceipt";

export type TrackingFilter =
  "ALL" | "ACTION_REQUIRED" | "WAITING" | "PROPOSAL_PENDING" | "REVALIDATION_REQUIRED";

/** After these refusals the list on show may no longer be the employee's. */
const UNAVAILABLE: unknown[] = [
  "NO_PERMISSION",
  "IDENTITY_UNAVAILABLE",
  "BUSINESS_DAY_CHANGED",
  "ACTOR_CHANGED",
  "DEVICE_BINDING_CHANGED",
  "TENANT_SCOPE_MISMATCH",
];

const LOAD_FAILED = "加载失败，点击重试";

const IDLE = { loading: false, refreshing: false, loadingMore: false };
const NO_LIST = { data: undefined, page: 1, lastPageSize: 0, loadMoreError: "" };
const NO_COUNTS = {
  categoryCounts: [],
  categoryTotalCount: undefined,
  renkaCategoryCounts: undefined,
};
const NOTHING = { ...NO_LIST, ...NO_COUNTS, today: undefined };

/**
 * The plan's three views, page by page. Refreshes, next pages and completions share one order, and
 * the newest wins. A read that is overtaken changes nothing more, not even a flag: whoever
 * overtakes it clears them.
 */
export class PlanLists implements PlanLink {
  context: TaskPlanContext | undefined = undefined;
  view: PlanView = "today";
  category = "all";
  filter: TrackingFilter = "ALL";
  importantOnly = false;

  /** The list on show: its first `page` pages as one. */
  data: PlanPage | undefined = undefined;
  page = 1;
  lastPageSize = 0;
  /** The latest list of the today view, for its summary. */
  today: PlanPage | undefined = undefined;
  categoryCounts: CategoryCount[] = [];
  categoryTotalCount: number | undefined = undefined;
  renkaCategoryCounts: unknown = undefined;

  /** A refresh that the employee sees; `refreshing` when it is a pull. */
  loading = false;
  refreshing = false;
  loadingMore = false;
  /** Every read counts here, also a quiet one and one that was overtaken. */
  readsInFlight = 0;
  error = "";
  loadMoreError = "";

  /** The server may list a task for a moment after its completion. */
  readonly completedRefs = new Set<string>();
  private readonly loads = new LatestLoads();
  private alive = true;
  private latestReceiptEvent = "";
  private completionRefreshNeeded = false;
  private isRefreshingCompletions = false;

  constructor(
    readonly identity: TaskIdentity,
    private readonly isCurrent: () => boolean,
    readonly transport: PlanTransport,
    private readonly providerType?: string,
  ) {
    makeObservable<this, "change">(this, {
      context: observableRef,
      view: observable,
      category: observable,
      filter: observable,
      importantOnly: observable,
      data: observableRef,
      page: observable,
      lastPageSize: observable,
      today: observableRef,
      categoryCounts: observableRef,
      categoryTotalCount: observable,
      renkaCategoryCounts: observableRef,
      loading: observable,
      refreshing: observable,
      loadingMore: observable,
      readsInFlight: observable,
      error: observable,
      loadMoreError: observable,
      isRenka: computed,
      change: action,
      takeContext: action,
      applyCompletion: action,
    });
  }

  active(): boolean {
    return this.alive && this.isCurrent();
  }

  dispose(): void {
    this.alive = false;
    this.loads.dispose();
  }

  get hasMore(): boolean {
    return !!this.data && hasPageAfter(this.data, this.page, this.lastPageSize);
  }

  get isRenka(): boolean {
    return this.context?.taskCategoryProfile === "RENKA_V1";
  }

  get namedBossTypes(): boolean {
    return usesNamedBossTypes(this.providerType, this.context?.taskContract);
  }

  /** The list's own copy of a task, which has its newest revisions. */
  itemOf(planTaskRef: string | undefined): PlanItem | undefined {
    return this.data?.items.find((item) => item.planTaskRef === planTaskRef);
  }

  /** `context` belongs to the caller: it is replaced here, never mutated. */
  takeContext(context: TaskPlanContext): void {
    this.context = context;
    this.category = this.offered(this.category);
  }

  select(view: PlanView, category = this.category, filter: TrackingFilter = "ALL"): Promise<void> {
    const countsStay = view === this.view && filter === this.filter;
    const chosen = { view, filter, category: this.offered(category) };
    this.change({ ...NO_LIST, ...(!countsStay && NO_COUNTS), ...IDLE, ...chosen, error: "" });
    return this.refresh();
  }

  /** Reads as many pages as are on show. If the end is too, new tasks can need one page more. */
  async refresh(): Promise<void> {
    if (this.active()) await this.readList();
  }

  /** Reads the first page only. */
  async refreshByPull(): Promise<void> {
    if (this.active() && !this.loading) await this.readList({ keepPages: false });
  }

  /** Shows no spinner, and is skipped during any other read unless it is forced. */
  async refreshQuietly({ force = false } = {}): Promise<void> {
    const givesWay = !force && this.readsInFlight > 0;
    if (this.active() && !givesWay) await this.readList({ quiet: true });
  }

  /** After a failed page only `retry` asks again. */
  async loadMore(retry = false): Promise<void> {
    const held = this.data;
    if (!this.active() || this.loading || this.readsInFlight > 0) return;
    if (!held || !this.hasMore || (this.loadMoreError && !retry)) return;
    const page = this.page + 1;
    this.change({ loadingMore: true, loadMoreError: "" });
    await this.read(
      async (load) => {
        const next = await this.readPage(page, held);
        if (this.isLate(load)) return;
        this.show(joinPages(held, next), [next], { page, loadingMore: false });
      },
      (error) => this.nextPageFailed(error),
    );
  }

  /** Shows a completion at once. No read that began before it can bring the task back. */
  applyCompletion(item: PlanItem, entry: PlanActionEntry, receipt: PlanReceipt): void {
    if (this.completedRefs.has(item.planTaskRef)) return;
    this.completedRefs.add(item.planTaskRef);
    this.loads.dispose();
    const total = this.categoryTotalCount;
    this.change({
      ...IDLE,
      data: pageWithout(this.data, item),
      today: pageWithout(this.today, item),
      categoryCounts: countsWithout(this.categoryCounts, item),
      categoryTotalCount: total && oneLess(total),
    });
    this.takeSummary(receipt, entry.payload.businessDate);
  }

  /** Completions in quick succession share one quiet refresh, and one more after it. */
  async queueCompletionRefresh(): Promise<void> {
    this.completionRefreshNeeded = true;
    if (this.isRefreshingCompletions) return;
    this.isRefreshingCompletions = true;
    while (this.completionRefreshNeeded && this.active()) {
      this.completionRefreshNeeded = false;
      await this.refreshQuietly({ force: true });
    }
    this.isRefreshingCompletions = false;
  }

  /** A write in another view changes today's summary too. Says whether that could be read. */
  async refreshTodaySummary(): Promise<boolean> {
    const today = await this.transport
      .planPage(this.identity, "today", { page: 1, pageSize: PAGE_SIZE })
      .then(asPlanPage, () => undefined);
    if (!this.active()) return false;
    const { context } = this;
    const businessDate = today?.batch?.businessDate;
    this.change({
      today,
      context: context && businessDate ? { ...context, businessDate } : context,
    });
    return !!today;
  }

  private readList({ quiet = false, keepPages = true, isSecond = false } = {}): Promise<void> {
    const isAtEnd = !!this.data?.items.length && !this.hasMore;
    const wanted = keepPages ? this.page + Number(isAtEnd) : 1;
    const shown = !quiet && { loading: true, refreshing: !keepPages, error: "" };
    this.change({ loadingMore: false, loadMoreError: "", ...shown });
    return this.read(
      (load) => this.readPages(wanted, load),
      (error, load) =>
        !isSecond && reasonCodeOf(error) === "REVISION_CHANGED"
          ? this.readList({ keepPages, isSecond: true })
          : this.refreshFailed(error, load),
    );
  }

  /** Overtakes every read that is under way. */
  private async read(
    work: (load: Load) => Promise<void>,
    failed: (error: unknown, load: Load) => Promise<void>,
  ): Promise<void> {
    const load = this.loads.begin();
    this.change({ readsInFlight: this.readsInFlight + 1 });
    try {
      await work(load);
    } catch (error) {
      if (!this.isLate(load)) await failed(error, load);
    } finally {
      this.change({ readsInFlight: this.readsInFlight - 1 });
    }
  }

  private async readPages(wanted: number, load: Load): Promise<void> {
    const pages: PlanPage[] = [];
    let list: PlanPage | undefined;
    let last: PlanPage;
    do {
      last = await this.readPage(pages.length + 1, list);
      if (this.isLate(load)) return;
      pages.push(last);
      list = list ? joinPages(list, last) : last;
    } while (pages.length < wanted && hasPageAfter(list, pages.length, last.items.length));

    const { categoryCounts, renkaCategoryCounts, totalCount } = list;
    const counted = categoryCounts.reduce((sum, row) => sum + row.count, 0);
    const items = list.items.filter((item) => !this.completedRefs.has(item.planTaskRef));
    this.show({ ...list, items }, pages, {
      ...IDLE,
      error: "",
      page: pages.length,
      categoryCounts,
      renkaCategoryCounts,
      categoryTotalCount: categoryCounts.length > 0 ? counted : totalCount,
    });
  }

  private async readPage(page: number, previous?: PlanPage): Promise<PlanPage> {
    const { type, subType } = categoryFilter(this.category, this.isRenka);
    const ofView = {
      today: {
        businessDate: this.context?.businessDate,
        expectedBatchRevision: previous?.batch?.revision,
      },
      tracking: { filter: this.filter, expectedTrackingRevision: previous?.trackingRevision },
      other: { filter: this.importantOnly ? "IMPORTANT" : undefined },
    }[this.view];
    const query = { page, pageSize: PAGE_SIZE, category: type, taskType: type, subType, ...ofView };
    const answer = await this.transport.planPage(this.identity, this.view, query);
    return checkedPage(answer, page, previous);
  }

  /** Puts a list on show, and tells the server that the pages just read have arrived. */
  private show(data: PlanPage, read: PlanPage[], rest: Partial<PlanLists>): void {
    const today = this.view === "today" ? data : this.today;
    this.change({ data, today, lastPageSize: read.at(-1)?.items.length, ...rest });
    const ids = data.items.map((item) => item.card.opportunityId);
    for (const { taskLoadProof } of read) {
      if (taskLoadProof) recordTaskLoad(this.identity.sessionId, taskLoadProof, ids);
    }
  }

  private async refreshFailed(error: unknown, load: Load): Promise<void> {
    const reason = reasonCodeOf(error);
    if (reason === "BUSINESS_DAY_CHANGED") return this.enterNewDay(load);
    const lost = UNAVAILABLE.includes(reason) && NOTHING;
    this.change({ ...IDLE, ...lost, error: failureText(error, LOAD_FAILED) });
  }

  private async enterNewDay(load: Load): Promise<void> {
    const outcome = await this.transport.planContext(this.identity).then(
      (context) => ({ context, error: "已经进入新的一天，请刷新后重新确认；填写内容已保留" }),
      (error) => ({ error: failureText(error, "今日安排暂不可用，请重试") }),
    );
    if (!this.isLate(load)) this.change({ ...IDLE, ...NOTHING, ...outcome });
  }

  private async nextPageFailed(error: unknown): Promise<void> {
    const reason = reasonCodeOf(error);
    if (reason === "REVISION_CHANGED" || reason === "BUSINESS_DAY_CHANGED") return this.refresh();
    this.change(
      UNAVAILABLE.includes(reason)
        ? { ...IDLE, ...NOTHING, error: failureText(error, "权限已变化，请重新进入") }
        : { ...IDLE, loadMoreError: failureText(error, LOAD_FAILED) },
    );
  }

  /** Receipts can arrive out of order, and one of yesterday says nothing about today. */
  private takeSummary({ summary, eventId = "" }: PlanReceipt, businessDate?: string): void {
    const { data, today, latestReceiptEvent } = this;
    const isNewer = !latestReceiptEvent || compareDecimals(eventId, latestReceiptEvent) > 0;
    if (!summary || !isNewer || !today || today.batch?.businessDate !== businessDate) return;
    this.today = { ...today, summary };
    if (data && this.view === "today") this.data = { ...data, summary };
    this.latestReceiptEvent = eventId;
  }

  /** Where the boss's categories are named, there is no summary to select. */
  private offered(category: string): string {
    return this.namedBossTypes && isBossSummaryKey(category) ? "all" : category;
  }

  private isLate(load: Load): boolean {
    return load.late || !this.active();
  }

  private change(fields: Partial<PlanLists>): void {
    Object.assign(this, fields);
  }
}
