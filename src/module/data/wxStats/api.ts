/*
 * Sends the statistics requests and turns each answer into a checked shape. Every fetch goes
 * through `ask`, which builds the path and body, and then through a reader from which the exported
 * type is derived, so a new field is added in the reader alone. The staff member goes into the
 * body only when one is chosen, which makes the user's own figures the default.
 */
import {
  asDate,
  asId,
  asNumber,
  asPage,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  type Id,
  required,
  withDefault,
} from "@/core/reading/answer";
import { readFrom, withData } from "@/session/api/request";
import type { DateRange } from "./periods";

export type DimensionTab = "customer" | "product" | "order";

/** Whose conversations are counted, and on which days. Without a staff member: the user's own. */
export interface StatsScope extends DateRange {
  staffId?: Id;
}

/** Counts are only displayed, as they come, so a string is fine too. */
const asCount = asId;

/**
 * Each field can be absent from the result, which is why `WxStatsStore` may start from `{}`.
 */
const readOverview = asRecord({
  msgCount: asCount,
  customerSendCount: asCount,
  staffSendCount: asCount,
  /** In seconds. */
  avgResponseTime: asNumber,
  customerCount: asCount,
  productCount: asCount,
  orderCount: asCount,
  afterSaleCount: asCount,
});

/** An answer has the fields of one tab. */
const readDimension = asRecord({
  newCustomerCount: asCount,
  staffInitiatedCount: asCount,
  customerInitiatedCount: asCount,
  productCustomerCount: asCount,
  orderCustomerCount: asCount,
  afterSaleCustomerCount: asCount,
  totalProductCount: asCount,
  staffRecommendCount: asCount,
  customerInquiryCount: asCount,
  orderCount: asCount,
  logisticsCount: asCount,
  returnCount: asCount,
});

/**
 * A missing id becomes "", which `keyOf` in WxStatsScreen replaces by the row's position.
 */
const readCustomers = asPage({
  customerId: withDefault(asId, ""),
  customerName: asText,
  customerAvatar: asText,
  lastMsgTime: asDate,
  sendCount: asCount,
  productCount: asCount,
  orderCount: asCount,
  afterSaleCount: asCount,
  placeOrderCount: asCount,
});

/**
 * The id is required because it is sent back as `staffId` to ask for that person's figures; the
 * name is only shown.
 */
const readStaff = asRows({ staffId: required(asId), staffName: asTextOrEmpty });

export type StatsOverview = Checked<typeof readOverview>;
export type StatsDimension = Checked<typeof readDimension>;
export type StatsCustomer = Checked<typeof readCustomers>["rows"][number];
export type StatsStaff = Checked<typeof readStaff>[number];

/** No body carries an empty `staffId`. */
const ask = (path: string, { staffId, ...body }: Partial<StatsScope> = {}) =>
  readFrom(`/api/workphone/stats/${path}`, staffId ? { ...body, staffId } : body);

export const fetchStatsOverview = (scope: StatsScope) =>
  ask("overview", scope).then(withData(readOverview));

/**
 * `tab` isn't in the type that `ask` names, but it travels in the rest of the object and so
 * reaches the body.
 */
export const fetchStatsDimension = (request: StatsScope & { tab: DimensionTab }) =>
  ask("dimension", request).then(withData(readDimension));

export const fetchStatsCustomerList = (
  request: Partial<StatsScope> & { pageNo: number; pageSize: number },
) => ask("customerList", request).then(withData(readCustomers));

export const fetchStatsStaffList = () => ask("staffList").then(withData(readStaff));
