import { EventBus, EventTypes } from "@/core/async/events";
import type { MetricSummary, MetricType } from "@/session/api/bff/metrics";

/** What a metric detail tells the data tab, so that card and detail agree. */
export interface MetricUpdate {
  metricType: MetricType;
  /** The day of the dashboard to which the detail belongs. */
  baseDate?: string | null;
  /** Just read from the server: the card takes its value over. */
  summary?: MetricSummary;
  /** The detail closes: the dashboard loads anew. */
  refreshDashboard?: true;
}

export const sendMetricUpdate = (update: MetricUpdate): void =>
  EventBus.emit(EventTypes.METRIC_SUMMARY_UPDATED, update);

/** Returns the function that removes the listener. */
export const onMetricUpdate = (listener: (update: MetricUpdate) => void): (() => void) =>
  EventBus.addListener(EventTypes.METRIC_SUMMARY_UPDATED, listener);
