/*
 * Reads the dashboard, the inactive friends and the detail of one metric, at two levels of
 * strictness. The first two go through lenient readers that convert what they can, while a metric
 * detail must meet the rule for each field and also match the request that asked for it. The
 * exported data types are derived from the readers with `Checked`, so changing a reader changes
 * what callers see.
 */
import { addBusinessDays, isFollowupDay } from "@/core/date/businessDay";
import type { Envelope } from "@/core/http/jxFetch";
import { refusedByCode } from "@/core/log/failure";
import {
  asId,
  asNumber,
  asOptionalRecord,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  count,
  filledText,
  finiteNumber,
  flag,
  isRecord,
  list,
  maybe,
  nullable,
  oneOf,
  parse,
  positiveCount,
  record,
  required,
  rule,
  text,
  where,
  withDefault,
} from "@/core/reading/answer";
import { readFrom, withData } from "../request";

// The data tab and its metric details.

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

const digitalAssets = asOptionalRecord({
  newFriends: asNumber,
  totalFriends: asNumber,
  yesterdayChatFriends: asNumber,
  friendActiveRate: asNumber,
});

/**
 * An unreadable average response becomes null, while the other figures are simply left out.
 */
const serviceData = asOptionalRecord({
  totalCommunicatedCustomers: asNumber,
  conversationCount: asNumber,
  totalDurationMinutes: asNumber,
  avgDurationPerCustomerMinutes: asNumber,
  avgResponseSeconds: withDefault(asNumber, null),
});

/**
 * The id is the one field that a row can't do without. It keeps the type it was sent in: the
 * number 7 stays a number.
 */
const inactiveFriends = asRows({
  wxContactId: required(asId),
  avatar: asText,
  /** Shown in place of the nickname. */
  alias: asText,
  nickname: asTextOrEmpty,
  lastContactDate: asText,
});

export type DigitalAssets = NonNullable<Checked<typeof digitalAssets>>;
export type ServiceData = NonNullable<Checked<typeof serviceData>>;
export type WorkphoneIdentity = Record<string, unknown>;
export type InactiveFriendItem = Checked<typeof inactiveFriends>[number];

/**
 * `workphoneIdentity` only has to be an object; its fields go on unchecked.
 */
const dataDashboard = asOptionalRecord({
  digitalAssets,
  serviceData,
  statDate: asText,
  generatedAt: asText,
  workphoneIdentity: maybe(rule(isRecord)),
  inactiveFriends,
  inactiveFriendsTotal: asNumber,
});

const inactiveFriendPage = asRecord({ list: inactiveFriends, total: asNumber });

/**
 * Partial, because lenient reading can leave fields out. Callers have to allow for each one being
 * absent.
 */
export type DataDashboard = Partial<NonNullable<Checked<typeof dataDashboard>>>;
export type InactiveFriendPage = Partial<Checked<typeof inactiveFriendPage>>;

export const getDataDashboard = (
  fields: { phoneSn?: string } = {},
): Promise<Envelope<DataDashboard | undefined>> =>
  readFrom("/api/workphone/tab/data/dashboard", fields).then(withData(dataDashboard));

export const getInactiveFriends = (page: {
  pageIndex: number;
  pageSize: number;
}): Promise<Envelope<InactiveFriendPage>> =>
  readFrom("/api/workphone/tab/data/inactive-friends", page).then(withData(inactiveFriendPage));

const day = rule(isFollowupDay);
/** "2024-03-01 08:30:00", without a zone. */
const dateTime = where(text, (value) => {
  // Text that doesn't match leaves the four parts undefined. `Number(undefined)` is NaN, which is
  // never less than 24, so the check fails without a separate branch.
  const [, date, hour, minute, second] = /^(\S{10}) (\d\d):(\d\d):(\d\d)$/.exec(value) ?? [];
  // The pattern accepts any two digits, so the ranges are checked here: "2024-03-01 24:00:00"
  // matches, but 24 < 24 is false.
  return isFollowupDay(date) && Number(hour) < 24 && Number(minute) < 60 && Number(second) < 60;
});

/**
 * Shared by the summary and the rows. `count` refuses fractions, such as 0.5 messages.
 */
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

/**
 * Nullable doesn't mean optional: a row without an alias must send null, and one that omits the
 * field fails the whole answer.
 */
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

/**
 * Checks each field by itself. How the fields relate to one another and to the request is left to
 * `answers`.
 */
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

/**
 * Without `pageIndex` and `pageSize` the request goes out as it is, but the answer is still held
 * to page 1 with 20 rows.
 */
export interface MetricDetailRequest {
  metricType: MetricType;
  baseDate?: string;
  pageIndex?: number;
  pageSize?: number;
}

/** The day that the figures cover: for yesterday's chats, the day before `baseDate`. */
export const expectedMetricStatDate = (metricType: MetricType, baseDate: string): string =>
  metricType === "YESTERDAY_CHAT_FRIENDS" ? addBusinessDays(baseDate, -1) : baseDate;

/**
 * The expected `statDate` is worked out from the answer's own `baseDate`, since the request may
 * not name one. For yesterday's chats, a `baseDate` of "2024-03-01" requires "2024-02-29".
 */
const answers =
  ({ metricType, baseDate, pageIndex = 1, pageSize = 20 }: MetricDetailRequest) =>
  (data: MetricDetailData): boolean =>
    data.metricType === metricType &&
    (!baseDate || data.baseDate === baseDate) &&
    data.statDate === expectedMetricStatDate(data.metricType, data.baseDate) &&
    data.pageIndex === pageIndex &&
    data.pageSize === pageSize;

/** Returns the data as sent; throws if it breaks the contract or answers another request. */
export function assertAndNormalizeMetricDetail(
  data: unknown,
  request: MetricDetailRequest,
): MetricDetailData {
  const failure = () => new Error("metric_detail_contract_invalid");
  parse(where(metricDetail, answers(request)), data, failure);
  // Returns the object that was sent, not the parsed result, so that fields outside the contract
  // are kept.
  return data as MetricDetailData;
}

export async function getMetricDetail(
  request: MetricDetailRequest,
): Promise<Envelope<MetricDetailData>> {
  const answer = await readFrom<MetricDetailData>("/api/workphone/tab/data/metric-detail", request);
  // Has to come before the checks on the data: a failure often has none, and callers should get
  // its code and message.
  if (answer.code !== 0) return refusedByCode(answer.code, answer);
  if (answer.data === null || answer.data === undefined) {
    throw refusedByCode(answer.code, new Error("metric_detail_data_required"));
  }
  return { ...answer, data: assertAndNormalizeMetricDetail(answer.data, request) };
}
