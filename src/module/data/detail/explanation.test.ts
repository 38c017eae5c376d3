/*
 * Pins the exact wording of the formula and of a friend's lines for each metric, then the texts
 * for missing figures. The summary and the friend's row share one set of figures, so each case can
 * state both results side by side.
 */
import { expect, it } from "vitest";
import type { MetricContribution, MetricSummary, MetricType } from "@/session/api/bff/metrics";
import { buildFormula, contributionLines, formatGeneratedTime } from "./explanation";

/**
 * The numbers agree with each other: 20 + 18 = 38, and 206500 ÷ 3 ÷ 1000 is about the 68.8 seconds
 * in the row.
 */
const figures = {
  sendCount: 20,
  receiveCount: 18,
  totalMsgCount: 38,
  activeDurationSeconds: 2445,
  responseTimeSumMillis: 206500,
  responseCount: 3,
};
const summary: MetricSummary = { displayValue: 1, unit: "人", friendCount: 8, ...figures };
/**
 * lastContactDate is null while lastMsgTime is set, which shows that TOTAL_FRIENDS reads the
 * former and gets a dash.
 */
const row = {
  ...figures,
  contactDate: "2024-05-01",
  lastContactDate: null,
  lastMsgTime: "2024-05-06 09:00:00",
  avgResponseSeconds: 68.8,
} as MetricContribution;

const MESSAGES = "发送 20 · 接收 18 · 合计 38";
const LAST = "最后沟通：2024-05-06 09:00:00";

it.each<[MetricType, string, string[]]>([
  ["NEW_FRIENDS", "全量命中好友 8 人", ["添加时间：2024-05-01"]],
  ["TOTAL_FRIENDS", "全量命中好友 8 人", ["添加时间：2024-05-01", "最后沟通：—"]],
  ["YESTERDAY_CHAT_FRIENDS", "全量命中好友 8 人", [MESSAGES, `昨日${LAST}`]],
  ["TODAY_COMMUNICATED_FRIENDS", "全量命中好友 8 人", [MESSAGES, LAST]],
  ["TODAY_MESSAGE_COUNT", "全量发送 20 + 接收 18 = 38 条", [MESSAGES, LAST]],
  ["TODAY_TOTAL_DURATION", "全量活跃 2445 秒 ÷ 60", [MESSAGES, "活跃沟通：2445 秒", LAST]],
  [
    "TODAY_AVG_DURATION_PER_FRIEND",
    "全量活跃 2445 秒 ÷ 8 人 ÷ 60",
    [MESSAGES, "活跃沟通：2445 秒", LAST],
  ],
  [
    "TODAY_AVG_RESPONSE",
    "全量响应 206500 毫秒 ÷ 3 次 ÷ 1000",
    [MESSAGES, "有效响应 3 次 · 响应总计 206500 毫秒 · 个人平均 68.8 秒"],
  ],
])("explains %s", (metricType, formula, lines) => {
  expect(buildFormula(metricType, summary)).toBe(formula);
  expect(contributionLines(metricType, row)).toEqual(lines);
});

it("says so when there is nothing to work with", () => {
  // Only the count becomes 0. The sum of 206500 stays, so the count alone decides which text
  // appears.
  const quiet = { responseCount: 0 };
  expect(buildFormula("TODAY_AVG_RESPONSE", null)).toBe("等待全量汇总数据");
  expect(buildFormula("TODAY_AVG_RESPONSE", { ...summary, ...quiet })).toBe("全量无有效响应样本");
  expect(contributionLines("TODAY_AVG_RESPONSE", { ...row, ...quiet })[1]).toBe("无有效响应");
});

it.each([
  ["2024-05-06 18:30:05", "18:30:05"],
  ["刚刚", "刚刚"],
  [null, "—"],
])("shows when the figures were made: %s as %s", (text, shown) => {
  expect(formatGeneratedTime(text)).toBe(shown);
});
