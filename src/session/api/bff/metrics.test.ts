/*
 * Checks how strictly each metrics reader treats an answer, with `answerCalls` supplying the
 * replies in order. The metric detail must match its contract: one valid `detail` passes, and
 * variants of it are refused. The dashboard and the inactive friends are read leniently, so odd
 * values are converted or left out instead.
 */
import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import {
  getDataDashboard,
  getInactiveFriends,
  getMetricDetail,
  type MetricDetailRequest,
} from "./metrics";

const exchange = {
  sendCount: 1,
  receiveCount: 2,
  totalMsgCount: 3,
  activeDurationSeconds: 60,
  responseTimeSumMillis: 0,
  responseCount: 0,
};
/**
 * `region` isn't part of the contract; it proves that unknown fields survive. The blank nickname
 * is valid, whereas a blank id is refused further down.
 */
const friend = {
  wxContactId: "7",
  wxUserId: "8",
  nickname: "",
  alias: null,
  avatar: null,
  wxAccount: "wx",
  contactDate: null,
  lastContactDate: null,
  lastMsgTime: null,
  avgResponseSeconds: null,
  ...exchange,
  region: "kept",
};
/**
 * Yesterday's chats cover the day before `baseDate`. As 2024 is a leap year, the day before 1
 * March is 29 February.
 */
const detail = {
  metricType: "YESTERDAY_CHAT_FRIENDS",
  baseDate: "2024-03-01",
  statDate: "2024-02-29",
  generatedAt: "2024-03-01 23:59:59",
  summary: { displayValue: null, unit: "人", friendCount: 1, ...exchange },
  list: [friend],
  total: 1,
  pageIndex: 1,
  pageSize: 20,
  hasMore: false,
};
const request: MetricDetailRequest = { metricType: "YESTERDAY_CHAT_FRIENDS" };

it("passes valid data on as it was sent, extra fields included", async () => {
  const sent = answerCalls({ code: 0, data: detail });
  expect((await getMetricDetail(request)).data).toEqual(detail);
  expect(sent[0]?.body).toEqual(request);
});

// The first object alters the answer, the second the request, so a mismatch can come from either
// side. "another metric" also moves `statDate` to the base date, as NEW_FRIENDS requires, which
// leaves the metric itself as the reason for refusal.
it.each<[string, object, Partial<MetricDetailRequest>?]>([
  ["another metric", { metricType: "NEW_FRIENDS", statDate: "2024-03-01" }],
  ["another day than asked for", {}, { baseDate: "2024-02-29" }],
  ["a day that isn't counted", { statDate: "2024-03-01" }],
  ["another page", {}, { pageIndex: 2 }],
  ["another page size", { pageSize: 50 }],
  ["no real day", { baseDate: "2024-02-30", statDate: "2024-02-29" }],
  ["a time with a zone", { generatedAt: "2024-03-01T23:59:59Z" }],
  ["no real time", { generatedAt: "2024-03-01 24:00:00" }],
  ["an unknown unit", { summary: { ...detail.summary, unit: "元" } }],
  ["a row without its alias", { list: [{ ...friend, alias: undefined }] }],
  ["a row with a blank id", { list: [{ ...friend, wxContactId: " " }] }],
  ["half a message", { list: [{ ...friend, sendCount: 0.5 }] }],
])("refuses %s", async (_case, change, asked) => {
  // The merge is shallow: a change to `summary` or `list` has to bring the whole value.
  answerCalls({ code: 0, data: { ...detail, ...change } });
  await expect(getMetricDetail({ ...request, ...asked })).rejects.toThrow(
    "metric_detail_contract_invalid",
  );
});

it("requires data in a success, and passes a failure on unchecked", async () => {
  answerCalls({ code: 0, data: null }, { code: 5, msg: "稍后" });
  await expect(getMetricDetail(request)).rejects.toThrow("metric_detail_data_required");
  expect(await getMetricDetail(request)).toEqual({ code: 5, msg: "稍后" });
});

it("reads what it can of a malformed dashboard, and refuses what isn't an answer", async () => {
  // The null row is dropped, the numeric alias becomes text and the null nickname becomes "".
  const odd = [null, { wxContactId: 7, alias: 88, nickname: null }];
  const read = [{ wxContactId: 7, alias: "88", nickname: "" }];
  const page = { pageIndex: 2, pageSize: 20 };
  answerCalls(
    { code: 0, data: { digitalAssets: { newFriends: {} }, serviceData: "", inactiveFriends: odd } },
    { code: 0, data: { list: odd, total: "21" } },
    "<html>",
  );
  // `newFriends: {}` is no number and `serviceData: ""` no record, so both are left out rather
  // than failing the whole dashboard.
  expect((await getDataDashboard()).data).toEqual({ digitalAssets: {}, inactiveFriends: read });
  expect((await getInactiveFriends(page)).data).toEqual({ list: read, total: 21 });
  await expect(getInactiveFriends(page)).rejects.toThrow("数据加载失败");
});
