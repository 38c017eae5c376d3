import { makeObservable, observable, observableRef } from "mobx";
import type { Envelope } from "@/core/http/jxFetch";
import { type LoadResult, PagedRows, type RowsPage } from "@/core/list/PagedRows";
import { refused } from "@/core/log/failure";
import {
  getMetricDetail,
  type MetricContribution,
  type MetricDetailData,
  type MetricDetailRequest,
  type MetricSummary,
  type MetricType,
} from "@/session/api/bff/metrics";

interface DetailPage extends RowsPage<MetricContribution> {
  data: MetricDetailData;
}

/**
 * One metric of one day: the server's summary, and the friends behind it page by page. A failed
 * load keeps what was there before.
 */
export class MetricDetailStore extends PagedRows<MetricContribution, DetailPage> {
  summary: MetricSummary | null = null;
  /** The day of the dashboard that the detail belongs to. */
  baseDate: string | null;
  /** The day that the figures are for. */
  statDate: string | null = null;
  generatedAt: string | null = null;

  constructor(
    readonly metricType: MetricType,
    readonly requestedBaseDate?: string,
    private readonly request: typeof getMetricDetail = getMetricDetail,
  ) {
    super();
    this.baseDate = requestedBaseDate ?? null;
    makeObservable(this, {
      summary: observableRef,
      baseDate: observable,
      statDate: observable,
      generatedAt: observable,
    });
  }

  /** Does nothing while a first page is on its way. */
  override async refresh(): Promise<LoadResult> {
    return this.refreshing ? { accepted: false } : super.refresh();
  }

  protected async fetchPage(pageIndex: number): Promise<DetailPage> {
    const { metricType, pageSize, statDate, refreshing: isFirst } = this;
    // Paging can ask for page 1 again, which then has to be for the days already shown.
    const baseDate = isFirst ? this.requestedBaseDate : this.baseDate;
    const request = { metricType, ...(baseDate && { baseDate }), pageIndex, pageSize };
    const answer = await this.request(request);
    const data = requireMetricDetailData(answer, request, isFirst ? null : statDate);
    return { rows: data.list, total: data.total, isLast: !data.hasMore, data };
  }

  protected keyOf(friend: MetricContribution): string {
    return friend.wxContactId;
  }

  protected override takePage(page: DetailPage, isFirst: boolean): void {
    super.takePage(page, isFirst);
    if (!isFirst) return;
    this.summary = page.data.summary;
    this.baseDate = page.data.baseDate;
    this.statDate = page.data.statDate;
    this.generatedAt = page.data.generatedAt;
  }
}

/**
 * Returns the data of an answer that fits its request. The call has already checked successes, but
 * it passes refusals on, and doesn't know the day that a later page must be for.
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
    data.pageSize === (request.pageSize ?? 20);
  if (!isAnswer) throw refused("statDate", new Error("metric_detail_identity_mismatch"));
  const isWhole =
    Array.isArray(data.list) &&
    data.summary &&
    typeof data.total === "number" &&
    typeof data.hasMore === "boolean";
  if (!isWhole) throw new Error("metric_detail_contract_invalid");
  return data;
}
