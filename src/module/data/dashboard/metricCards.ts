import {
  DASHBOARD_METRIC_TYPES,
  type DigitalAssets,
  type MetricType,
  type ServiceData,
} from "@/session/api/bff/metrics";
import { METRICS, mayBeMissing, NO_VALUE } from "../metrics";

/** What a card shows. */
export interface MetricItem {
  label: string;
  value: number | string;
  unit?: string;
  /** The metric whose detail explains the value; a card without it opens nothing. */
  metricType?: MetricType;
  highlight?: boolean;
}

type Values = Partial<Record<keyof DigitalAssets | keyof ServiceData, number | null>>;

function itemOf(metricType: MetricType, values: Values | null): MetricItem {
  const { title: label, unit, field } = METRICS[metricType];
  const value = values?.[field] ?? (mayBeMissing(metricType) ? null : 0);
  return value === null
    ? { label, value: NO_VALUE, metricType }
    : { label, value, unit, metricType };
}

const metricsIn = (block: "digitalAssets" | "serviceData") =>
  DASHBOARD_METRIC_TYPES.filter((metricType) => METRICS[metricType].block === block);

export const buildDigitalAssetMetrics = (assets: DigitalAssets | null): MetricItem[] => [
  ...metricsIn("digitalAssets").map((metricType) => itemOf(metricType, assets)),
  { label: "好友活跃度", value: assets?.friendActiveRate ?? 0, unit: "%", highlight: true },
];

export const buildServiceMetrics = (service: ServiceData | null): MetricItem[] =>
  metricsIn("serviceData").map((metricType) => itemOf(metricType, service));

/** The same cards when the values are unknown: zeros would look like a day without work. */
export const withoutValues = (metrics: MetricItem[]): MetricItem[] =>
  metrics.map(({ label, metricType }) => ({ label, value: NO_VALUE, metricType }));
