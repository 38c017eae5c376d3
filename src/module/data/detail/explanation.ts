/*
 * Puts a metric into words: its definition, its formula with the summary's numbers, and what one
 * friend adds to it. The formula and the friend's lines are each chosen by metric type, with a
 * default branch for types that have no case of their own. Nothing is calculated here; the
 * server's numbers are only placed into the texts.
 */
import type { MetricContribution, MetricSummary, MetricType } from "@/session/api/bff/metrics";
import { NO_VALUE } from "../metrics";

// How a metric comes about, in words and in the server's numbers.

const DEFINITIONS: Record<MetricType, string> = {
  NEW_FRIENDS: "统计日期内新增的有效个人好友；不含群聊和已删除好友。",
  TOTAL_FRIENDS: "截至统计日期仍有效的个人好友总数；不含群聊和已删除好友。",
  YESTERDAY_CHAT_FRIENDS:
    "按后端返回的实际统计日期，统计有收发消息的有效个人好友并按好友去重；不含群聊。",
  TODAY_COMMUNICATED_FRIENDS: "统计日期内有收发消息的有效个人好友并按好友去重；不含群聊。",
  TODAY_MESSAGE_COUNT: "统计日期内有效个人好友的发送与接收消息总数；不含群聊消息。",
  TODAY_TOTAL_DURATION:
    "统计日期内有效个人好友的活跃沟通时长；仅累计相邻消息间隔不超过 10 分钟的区间。",
  TODAY_AVG_DURATION_PER_FRIEND: "全量有效个人好友的活跃沟通秒数，除以今日沟通好友数并换算为分钟。",
  TODAY_AVG_RESPONSE:
    "客户消息后的首次员工回复才参与响应配对，且须在 30 分钟内；按全量响应总毫秒除以有效响应次数计算。",
};

/** A link can name a metric that this version doesn't know: it has no definition. */
export const getMetricDefinition = (metricType: MetricType): string =>
  DEFINITIONS[metricType] ?? "";

/** The summary's formula with its numbers filled in. */
export function buildFormula(metricType: MetricType, summary: MetricSummary | null): string {
  // There is no summary until a first page has been taken.
  if (!summary) return "等待全量汇总数据";
  const { activeDurationSeconds, friendCount, responseTimeSumMillis, responseCount } = summary;
  switch (metricType) {
    case "TODAY_MESSAGE_COUNT":
      // The total is the server's own figure, not a sum made here.
      return `全量发送 ${summary.sendCount} + 接收 ${summary.receiveCount} = ${summary.totalMsgCount} 条`;
    case "TODAY_TOTAL_DURATION":
      return `全量活跃 ${activeDurationSeconds} 秒 ÷ 60`;
    case "TODAY_AVG_DURATION_PER_FRIEND":
      // Seconds per friend, then minutes: 2445 ÷ 8 ÷ 60 is about 5.1. The result is left out of
      // the text.
      return `全量活跃 ${activeDurationSeconds} 秒 ÷ ${friendCount} 人 ÷ 60`;
    case "TODAY_AVG_RESPONSE":
      // Without responses the formula would show a division by zero.
      return responseCount === 0
        ? "全量无有效响应样本"
        : `全量响应 ${responseTimeSumMillis} 毫秒 ÷ ${responseCount} 次 ÷ 1000`;
    default:
      // Reached by the four metrics that count friends.
      return `全量命中好友 ${friendCount} 人`;
  }
}

/** What one friend adds to the metric, line by line. */
export function contributionLines(metricType: MetricType, row: MetricContribution): string[] {
  const messages = `发送 ${row.sendCount} · 接收 ${row.receiveCount} · 合计 ${row.totalMsgCount}`;
  // An empty text counts as missing too, because of the ||.
  const lastTalk = `最后沟通：${row.lastMsgTime || NO_VALUE}`;
  switch (metricType) {
    case "NEW_FRIENDS":
      return [`添加时间：${row.contactDate || NO_VALUE}`];
    case "TOTAL_FRIENDS":
      // Takes lastContactDate, unlike the other metrics, whose last line comes from lastMsgTime.
      return [
        `添加时间：${row.contactDate || NO_VALUE}`,
        `最后沟通：${row.lastContactDate || NO_VALUE}`,
      ];
    case "YESTERDAY_CHAT_FRIENDS":
      return [messages, `昨日${lastTalk}`];
    case "TODAY_TOTAL_DURATION":
    case "TODAY_AVG_DURATION_PER_FRIEND":
      return [messages, `活跃沟通：${row.activeDurationSeconds} 秒`, lastTalk];
    case "TODAY_AVG_RESPONSE":
      return [messages, responseLine(row)];
    default:
      return [messages, lastTalk];
  }
}

function responseLine(row: MetricContribution): string {
  const { responseCount, responseTimeSumMillis, avgResponseSeconds } = row;
  if (responseCount === 0) return "无有效响应";
  // An average of 0 is kept; only null or undefined becomes the dash.
  const average = avgResponseSeconds ?? NO_VALUE;
  return `有效响应 ${responseCount} 次 · 响应总计 ${responseTimeSumMillis} 毫秒 · 个人平均 ${average} 秒`;
}

/** The time of day in "2024-05-06 18:30:05"; another text as it is. */
export const formatGeneratedTime = (text: string | null): string =>
  /\d\d:\d\d:\d\d$/.exec(text ?? "")?.[0] ?? (text || NO_VALUE);
