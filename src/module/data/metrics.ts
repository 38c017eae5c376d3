import type { DigitalAssets, MetricType, ServiceData } from "@/session/api/bff/metrics";

const asset = (title: string, unit: string, field: keyof DigitalAssets) =>
  ({ title, unit, block: "digitalAssets", field }) as const;
const service = (title: string, unit: string, field: keyof ServiceData) =>
  ({ title, unit, block: "serviceData", field }) as const;

/**
 * The metrics of the data tab: what they are called, and which field of the dashboard has their
 * values. The server works the values out; the app shows them as they come.
 */
export const METRICS: Record<MetricType, ReturnType<typeof asset> | ReturnType<typeof service>> = {
  NEW_FRIENDS: asset("新增微信好友", "人", "newFriends"),
  TOTAL_FRIENDS: asset("累计微信好友", "人", "totalFriends"),
  YESTERDAY_CHAT_FRIENDS: asset("昨日聊天好友", "人", "yesterdayChatFriends"),
  TODAY_COMMUNICATED_FRIENDS: service("今日沟通好友数", "人", "totalCommunicatedCustomers"),
  TODAY_MESSAGE_COUNT: service("今日收发消息数", "条", "conversationCount"),
  TODAY_TOTAL_DURATION: service("总沟通时长", "分钟", "totalDurationMinutes"),
  TODAY_AVG_DURATION_PER_FRIEND: service("客均沟通时长", "分钟", "avgDurationPerCustomerMinutes"),
  TODAY_AVG_RESPONSE: service("平均响应时间", "秒", "avgResponseSeconds"),
};

/** A day without a response has no average; every other metric has a value each day. */
export const mayBeMissing = (metricType: MetricType): boolean =>
  metricType === "TODAY_AVG_RESPONSE";

/** Stands where there is no value. */
export const NO_VALUE = "—";
