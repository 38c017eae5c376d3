import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import type { Envelope } from "@/core/http/jxFetch";
import { type AskedPage, ReadPlace } from "@/core/list/ReadPlace";
import { RowMap } from "@/core/list/RowMap";
import { RefreshState } from "@/core/list/refreshState";
import {
  getMetricDetail,
  type MetricContribution,
  type MetricDetailData,
  type MetricDetailRequest,
  type MetricSummary,
  type MetricType,
} from "@/session/api/bff/metrics";

const PAGE_SIZE = 20;

export type MetricDetailFailurePhase = "refresh" | "loadMore";

/**
 * One metric of one day: the server's summary, and the friends behind it page by page. A failed
 * load leaves what was there before.
 */
export class MetricDetailStore {
  summary: MetricSummary | null = null;
  /** The day of the dashboard that the detail belongs to. */
  baseDate: string | null;
  /** The day that the figures are for. */
  statDate: string | null = null;
  generatedAt: string | null = null;
  total = 0;

  /** The next page is on its way. */
  loading = false;
  /** The first page is on its way. */
  refreshing = false;
  failure: Error | null = null;
  failurePhase: MetricDetailFailurePhase | null = null;

  /** A friend who comes again keeps the place and takes the newer values. */
  private readonly friends = new RowMap<MetricContribution>();
  private readonly place = new ReadPlace({ pageSize: PAGE_SIZE, datas: this.friends });
  private readonly loads = new LatestLoads();

  constructor(
    readonly metricType: MetricType,
    readonly requestedBaseDate?: string,
    private readonly request: typeof getMetricDetail = getMetricDetail,
  ) {
    this.baseDate = requestedBaseDate ?? null;
    makeAutoObservable<this, "friends" | "place" | "loads" | "request">(
      this,
      {
        summary: observableRef,
        failure: observableRef,
        metricType: false,
        requestedBaseDate: false,
        friends: false,
        place: false,
        loads: false,
        request: false,
      },
      { autoBind: true },
    );
  }

  get rows(): MetricContribution[] {
    return Array.from(this.friends.values());
  }

  /** What the list shows. */
  get refreshState(): RefreshState {
    if (this.refreshing) return RefreshState.HeaderRefreshing;
    if (this.loading) return RefreshState.FooterRefreshing;
    if (this.rows.length === 0) return RefreshState.Idle;
    if (this.failurePhase === "loadMore") return RefreshState.Failure;
    return this.place.isAtEnd ? RefreshState.NoMoreData : RefreshState.Idle;
  }

  /** Says whether new figures have come. A page that is still on its way is dropped. */
  async refresh(): Promise<boolean> {
    if (this.refreshing) return false;
    const load = this.loads.begin();
    this.loading = false;
    this.refreshing = true;
    this.forgetFailure();
    const request = this.pageRequest(1, this.requestedBaseDate);
    try {
      const data = requireMetricDetailData(await this.request(request), request);
      if (load.late) return false;
      runInAction(() => {
        this.refreshing = false;
        this.summary = data.summary;
        this.baseDate = data.baseDate;
        this.statDate = data.statDate;
        this.generatedAt = data.generatedAt;
        this.place.begin(this.pageOf(data));
      });
      return true;
    } catch (error) {
      if (!load.late) this.fail("refresh", error);
      return false;
    }
  }

  async loadMore(): Promise<void> {
    if (this.loading || this.refreshing || !this.summary || this.place.isAtEnd) return;
    const load = this.loads.join();
    this.loading = true;
    this.forgetFailure();
    try {
      await this.place.readOn(async (pageIndex) => {
        const request = this.pageRequest(pageIndex, this.baseDate);
        const answer = await this.request(request);
        if (load.late) return undefined;
        return this.pageOf(requireMetricDetailData(answer, request, this.statDate));
      });
      if (load.late) return;
      runInAction(() => {
        this.loading = false;
      });
    } catch (error) {
      if (!load.late) this.fail("loadMore", error);
    }
  }

  /** The screen goes away: whatever is on its way is dropped. */
  invalidate(): void {
    this.loads.dispose();
    this.loading = false;
    this.refreshing = false;
    this.forgetFailure();
  }

  private pageRequest(pageIndex: number, baseDate: string | null | undefined): MetricDetailRequest {
    const { metricType } = this;
    return { metricType, ...(baseDate && { baseDate }), pageIndex, pageSize: PAGE_SIZE };
  }

  private pageOf({ list, total, hasMore }: MetricDetailData): AskedPage {
    return {
      sent: { total, isLast: !hasMore || list.length === 0 },
      take: () => {
        for (const row of list) this.friends.set(row.wxContactId, row);
        this.total = total;
      },
    };
  }

  private fail(phase: MetricDetailFailurePhase, error: unknown): void {
    this.failure = error instanceof Error ? error : new Error(String(error));
    this.failurePhase = phase;
    this.refreshing = false;
    this.loading = false;
  }

  private forgetFailure(): void {
    this.failure = null;
    this.failurePhase = null;
  }
}

/**
 * Returns the data of an answer that fits its request. The call itself has fully checked successes,
 * but passes answers with another code, and only here is the day known that a later page must be
 * for.
 */
export function requireMetricDetailData(
  answer: Envelope<MetricDetailData> | null | undefined,
  request: MetricDetailRequest,
  expectedStatDate?: string | null,
): MetricDetailData {
  if (answer?.code !== 0) throw new Error(answer?.msg || "metric_detail_request_failed");
  const { data } = answer;
  if (!data) throw new Error("metric_detail_data_required");
  const isAnswer =
    data.metricType === request.metricType &&
    (!request.baseDate || data.baseDate === request.baseDate) &&
    (!expectedStatDate || data.statDate === expectedStatDate) &&
    data.pageIndex === (request.pageIndex ?? 1) &&
    data.pageSize === (request.pageSize ?? PAGE_SIZE);
  if (!isAnswer) throw new Error("metric_detail_identity_mismatch");
  const isWhole =
    Array.isArray(data.list) &&
    data.summary &&
    typeof data.total === "number" &&
    typeof data.hasMore === "boolean";
  if (!isWhole) throw new Error("metric_detail_contract_invalid");
  return data;
}
