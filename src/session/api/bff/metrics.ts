import {
  type Checked,
  count,
  filledText,
  finiteNumber,
  flag,
  list,
  nullable,
  oneOf,
  parse,
  positiveCount,
  record,
  rule,
  text,
  where,
} from "@/core/answer";
import { addBusinessDays, isFollowupDay } from "@/core/businessDay";
import type { Envelope } from "@/core/http/jxFetch";
import { post } from "../request";

/** The data tab and its metric details. */

export const DASHBOARD_METRIC_TYPES = [
  "NEW_FRIENDS",
  "TOTAL_FRIENDS",
  "YESTERDAY_CHAT_FRIENDS",
  "TODAY_COMMUNICATED_FRIENDS",
  "TODAY_MESSAGE_COUNT",
  "TODAY_TOTAL_DURATION",
  "TODAY_AVG_DURATION_PER_FRIEND",
  "TODAY_AVG_RESPONSE",
] as const;

export type MetricType = (typeof DASHBOARD_METRIC_TYPES)[number];

export interface DigitalAssets {
  newFriends: number;
  totalFriends: number;
  yesterdayChatFriends: number;
  friendActiveRate: number;
}

export interface ServiceData {
  totalCommunicatedCustomers: number;
  conversationCount: number;
  totalDurationMinutes: number;
  avgDurationPerCustomerMinutes: number;
  avgResponseSeconds: number | null;
}

export type WorkphoneIdentity = Record<string, unknown>;

export interface InactiveFriendItem {
  wxContactId: string | number;
  avatar?: string | null;
  /** Shown in place of the nickname. */
  alias?: string | null;
  nickname: string;
  lastContactDate?: string | null;
}

/** Passed on unchecked, so any block can be missing. */
export interface DataDashboard {
  digitalAssets?: DigitalAssets | null;
  serviceData?: ServiceData | null;
  statDate?: string | null;
  generatedAt?: string | null;
  workphoneIdentity?: WorkphoneIdentity | null;
  inactiveFriends?: InactiveFriendItem[] | null;
  inactiveFriendsTotal?: number | null;
}

export interface InactiveFriendPage {
  list?: InactiveFriendItem[] | null;
  total?: number | null;
}

export const getDataDashboard = (fields: { phoneSn?: string } = {}) =>
  post<DataDashboard>("/api/workphone/tab/data/dashboard", fields);

export const getInactiveFriends = (page: { pageIndex: number; pageSize: number }) =>
  post<InactiveFriendPage>("/api/workphone/tab/data/inactive-friends", page);

const day = rule(isFollowupDay);
/** "2024-03-01 08:30:00", without a zone. */
const dateTime = where(text, (value) => {
  const [, date, hour, minute, second] = /^(\S{10}) (\d\d):(\d\d):(\d\d)$/.exec(value) ?? [];
  return isFollowupDay(date) && Number(hour) < 24 && Number(minute) < 60 && Number(second) < 60;
});

const exchange = {
  sendCount: count,
  receiveCount: count,
  totalMsgCount: count,
  activeDurationSeconds: count,
  responseTimeSumMillis: count,
  responseCount: count,
};

const metricSummary = record({
  displayValue: nullable(finiteNumber),
  unit: oneOf(["人", "条", "分钟", "秒"]),
  friendCount: count,
  ...exchange,
});

const metricContribution = record({
  wxContactId: filledText,
  wxUserId: filledText,
  nickname: text,
  alias: nullable(text),
  avatar: nullable(text),
  wxAccount: nullable(text),
  contactDate: nullable(text),
  lastContactDate: nullable(text),
  lastMsgTime: nullable(text),
  avgResponseSeconds: nullable(finiteNumber),
  ...exchange,
});

const metricDetail = record({
  metricType: oneOf(DASHBOARD_METRIC_TYPES),
  baseDate: day,
  statDate: day,
  generatedAt: dateTime,
  summary: metricSummary,
  list: list(metricContribution),
  total: count,
  pageIndex: positiveCount,
  pageSize: positiveCount,
  hasMore: flag,
});

export type MetricSummary = Checked<typeof metricSummary>;
export type MetricContribution = Checked<typeof metricContribution>;
export type MetricDetailData = Checked<typeof metricDetail>;

export interface MetricDetailRequest {
  metricType: MetricType;
  baseDate?: string;
  pageIndex?: number;
  pageSize?: number;
}

/** The day that the figures count: yesterday's chats are counted for the day after them. */
export const expectedMetricStatDate = (metricType: MetricType, baseDate: string): string =>
  metricType === "YESTERDAY_CHAT_FRIENDS" ? addBusinessDays(baseDate, -1) : baseDate;

const answers =
  ({ metricType, baseDate, pageIndex = 1, pageSize = 20 }: MetricDetailRequest) =>
  (data: MetricDetailData): boolean =>
    data.metricType === metricType &&
    (!baseDate || data.baseDate === baseDate) &&
    data.statDate === expectedMetricStatDate(data.metricType, data.baseDate) &&
    data.pageIndex === pageIndex &&
    data.pageSize === pageSize;

/** The data as sent, when it keeps the contract and answers the request. */
export function assertAndNormalizeMetricDetail(
  data: unknown,
  request: MetricDetailRequest,
): MetricDetailData {
  const failure = () => new Error("metric_detail_contract_invalid");
  parse(where(metricDetail, answers(request)), data, failure);
  return data as MetricDetailData;
}

export async function getMetricDetail(
  request: MetricDetailRequest,
): Promise<Envelope<MetricDetailData>> {
  const answer = await post<MetricDetailData>("/api/workphone/tab/data/metric-detail", request);
  if (answer.code !== 0) return answer;
  if (answer.data === null || answer.data === undefined) {
    throw new Error("metric_detail_data_required");
  }
  return { ...answer, data: assertAndNormalizeMetricDetail(answer.data, request) };
}
