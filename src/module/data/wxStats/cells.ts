/*
 * Describes as data which figures each grid shows, under which label and in which order, and turns
 * a figure into its text. Each cell names a field of the answer, and `cellValue` reads that field
 * or hands the whole answer to the cell's own `format`. The field names are checked against the
 * answer types, so renaming one there breaks the build here until the cell follows.
 */
import type { DimensionTab, StatsCustomer, StatsDimension, StatsOverview } from "./api";

/** A label and the field that stands over it. */
export interface Cell<Figures> {
  label: string;
  field: keyof Figures;
  highlighted?: boolean;
  format?: (figures: Figures) => string;
}

/** The first row gives the number of columns. */
export type CellRows<Figures> = Cell<Figures>[][];

export function formatResponseTime(seconds: number | undefined): string {
  if (!seconds || seconds < 0) return "0s";
  if (seconds < 60) return `${seconds}s`;
  // Rounds down, and hours are the largest unit: 3599 gives 59m, 5400 gives 1h and 86400 gives
  // 24h.
  return seconds < 3600 ? `${Math.floor(seconds / 60)}m` : `${Math.floor(seconds / 3600)}h`;
}

/** A dash while there is no answer; in an answer what is missing is 0. */
export function cellValue<Figures>({ field, format }: Cell<Figures>, figures: Figures | undefined) {
  if (!figures) return "—";
  // `||` also catches an empty text, not just a missing field. A `format` gets the whole answer
  // and must cope with missing fields itself.
  return format ? format(figures) : String(figures[field] || 0);
}

export const OVERVIEW_CELLS: CellRows<StatsOverview> = [
  [
    { label: "消息总数", field: "msgCount" },
    { label: "客户发送", field: "customerSendCount" },
    { label: "员工发送", field: "staffSendCount" },
    {
      label: "响应时间",
      field: "avgResponseTime",
      highlighted: true,
      format: ({ avgResponseTime }) => formatResponseTime(avgResponseTime),
    },
  ],
  [
    { label: "客户数", field: "customerCount" },
    { label: "总款数", field: "productCount" },
    { label: "总下单数", field: "orderCount", highlighted: true },
    { label: "总售后单", field: "afterSaleCount" },
  ],
];

/**
 * The tabs share one answer type, so `orderCustomerCount` can stand in two of them under different
 * labels. A later row may be shorter than the first, as the single cell "客户咨询" is.
 */
export const DIMENSION_CELLS: Record<DimensionTab, CellRows<StatsDimension>> = {
  customer: [
    [
      { label: "新客数", field: "newCustomerCount" },
      { label: "我发起", field: "staffInitiatedCount" },
      { label: "客户发起", field: "customerInitiatedCount" },
    ],
    [
      { label: "查款客户", field: "productCustomerCount" },
      { label: "下单客户", field: "orderCustomerCount" },
      { label: "售后客户", field: "afterSaleCustomerCount" },
    ],
  ],
  product: [
    [
      { label: "查款客户", field: "productCustomerCount" },
      { label: "总款数", field: "totalProductCount" },
      { label: "我推荐", field: "staffRecommendCount" },
    ],
    [{ label: "客户咨询", field: "customerInquiryCount" }],
  ],
  order: [
    [
      { label: "下单数", field: "orderCount" },
      { label: "查物流单", field: "logisticsCount" },
      { label: "退换货单", field: "returnCount" },
    ],
    [{ label: "对应客户", field: "orderCustomerCount" }],
  ],
};

export const CUSTOMER_CELLS: CellRows<StatsCustomer> = [
  [
    { label: "发送消息", field: "sendCount" },
    { label: "查款", field: "productCount" },
    { label: "查单", field: "orderCount" },
    { label: "售后", field: "afterSaleCount" },
    { label: "下单", field: "placeOrderCount", highlighted: true },
  ],
];
