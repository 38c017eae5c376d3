import { expect, it } from "vitest";
import { buildDigitalAssetMetrics, buildServiceMetrics, type MetricItem } from "./metricCards";

const read = (items: MetricItem[]) =>
  items.map(({ label, value, unit = "" }) => `${label} ${value}${unit}`);

it("shows zeros before the first answer, and a dash for the response time", () => {
  expect(read(buildDigitalAssetMetrics(null))).toEqual([
    "新增微信好友 0人",
    "累计微信好友 0人",
    "昨日聊天好友 0人",
    "好友活跃度 0%",
  ]);
  expect(read(buildServiceMetrics(null))).toEqual([
    "今日沟通好友数 0人",
    "今日收发消息数 0条",
    "总沟通时长 0分钟",
    "客均沟通时长 0分钟",
    "平均响应时间 —",
  ]);
});

it("shows the server's numbers as they are", () => {
  const assets = {
    newFriends: 3,
    totalFriends: 812,
    yesterdayChatFriends: 40,
    friendActiveRate: 57,
  };
  expect(read(buildDigitalAssetMetrics(assets))).toEqual([
    "新增微信好友 3人",
    "累计微信好友 812人",
    "昨日聊天好友 40人",
    "好友活跃度 57%",
  ]);
  const service = buildServiceMetrics({
    totalCommunicatedCustomers: 8,
    conversationCount: 12345,
    totalDurationMinutes: 40.75,
    avgDurationPerCustomerMinutes: 5.1,
    avgResponseSeconds: 0,
  });
  expect(service.map(({ value }) => value)).toEqual([8, 12345, 40.75, 5.1, 0]);
  expect(service.at(-1)?.unit).toBe("秒");
});
