/*
 * Turns sales and service data into labelled texts ready to show, in a fixed order.
 */
import { fmtThousands } from "@/core/numbers/thousands";
import type { ServiceData, WxFriendDetailData } from "@/session/api/bff/friends";

export interface Metric {
  /** Unique on a card. */
  label: string;
  value: string;
  unit: string;
}

/**
 * Only a missing value becomes a dash; a zero is shown as 0.
 */
const fmtNum = (value: number | undefined) => String(value ?? "—");

export const salesMetrics = (sales: WxFriendDetailData["salesData"]): Metric[] => [
  { label: "累计成交", value: fmtNum(sales?.totalOrderCount), unit: "单" },
  { label: "累计金额", value: fmtThousands(sales?.totalAmount), unit: "元" },
  { label: "客单价", value: fmtThousands(sales?.avgAmount), unit: "元" },
];

/**
 * Unlike salesMetrics it needs the data to be there, so callers check that first.
 */
export const serviceMetrics = (service: ServiceData): Metric[] => [
  { label: "对话次数", value: fmtNum(service.conversationCount), unit: "次" },
  { label: "总耗时", value: fmtNum(service.totalDurationMinutes), unit: "分钟" },
  { label: "平均响应时间", value: fmtNum(service.avgResponseSeconds), unit: "秒" },
];
