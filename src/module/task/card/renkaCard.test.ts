/*
 * Checks how a Renka card's kind is chosen and what its texts say. Tasks pass through `readCard`,
 * so the cases also cover which raw values survive reading. The clock is set before each test,
 * which fixes the current year: dates in 2024 are labelled without a year, those in 2023 with it.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { readCard } from "./cardFields";
import {
  friendshipText,
  lastSaleTexts,
  profileRows,
  purchaseSummaryTexts,
  renkaCardKind,
  renkaTaskReason,
} from "./renkaCard";
import { shanghaiStamp } from "./renkaDates";

// In UTC it is still the year before.
beforeEach(() => void vi.setSystemTime("2024-01-01T00:30:00+08:00"));
afterEach(() => void vi.useRealTimers());

const task = (bizData: object, more = {}) =>
  readCard({ taskType: "customer_service_followup", taskReason: "原因", bizData, ...more });

// A `kind` that is present outweighs the subtype, so a rank revisit of tier C doesn't become a
// visit after a sale. The service kinds count only under the service task type, as the sixth case
// shows.
it.each([
  [{ kind: "rank_revisit", tier: "B" }, {}, "rank"],
  [{ kind: "rank_revisit", tier: "C" }, { subType: "拿货后回访" }, undefined],
  [{}, { subType: "拿货后回访" }, "postSale"],
  [{ kind: "post_sale_revisit" }, {}, "postSale"],
  [{ kind: "dormant_activation" }, {}, "dormant"],
  [{ kind: "dormant_activation" }, { taskType: "new_customer_profile" }, "profile"],
  [{ renkaRequired: true }, { taskType: "customer_purchase_order" }, "purchase"],
])("%j on %j is of the kind %s, under the profile only", (bizData, more, kind) => {
  expect(renkaCardKind(task(bizData, more), true)).toBe(kind);
  expect(renkaCardKind(task(bizData, more), false)).toBeUndefined();
});

// Times with a zone are moved to UTC+8: 10:00-01:30 is 11:30 in UTC and 19:30 in Shanghai. A zone
// may follow a time but not a bare day, and a day that doesn't exist gives an empty stamp.
it.each([
  [" 2024-05-03 10:00 ", "2024-05-03 10:00"],
  ["2024-05-03T22:00:00.123456789Z", "2024-05-04 06:00"],
  ["2024-05-03T10:00-01:30", "2024-05-03 19:30"],
  ["2024-05-03", "2024-05-03"],
  ["2023-02-30", ""],
  ["2024-05-03Z", ""],
  ["2024-05-03T25:00", ""],
  [1_714_700_000_000, ""],
])("the stamp of %j is %j", (value, stamp) => {
  expect(shanghaiStamp(value)).toBe(stamp);
});

// The third sale has the number 2 instead of a text as its `sale_no`, so it counts as missing in
// its group. The sale of December is alone in its group and gets no note.
it("sales of one day and stage are grouped, and missing numbers are counted", () => {
  const order_stages = [
    { sale_date: "2024-05-03", day: 3, sale_no: " 001 " },
    { sale_date: "2023-12-30", day: 14, action: "问返货" },
    { sale_date: "2024-05-03", day: 3, sale_no: 2 },
  ];
  expect(renkaTaskReason(task({ order_stages }), "postSale")).toBe(
    "5月3日 销售单 001、1笔单号待核\n第 3 天 · 询问是否收到货，核对有无差异\n\n" +
      "2023年12月30日 销售单\n第 14 天 · 问返货",
  );
});

// Day 5 is not one of the accepted stages, so the valid day 3 is lost with it. In the old reason,
// the line from 2023 keeps its year.
it("one bad stage voids them all: the old reason shows, without its postponements", () => {
  const order_stages = [3, 5].map((day) => ({ sale_date: "2024-05-03", day }));
  const taskReason =
    " 顺延 · 原应访日 2024年5月6日\n2024年5月3日 销售单 01（原定5月6日的第3天回访，今天补跟进）：问到货\n2023年12月1日销售单";
  expect(renkaTaskReason(task({ order_stages }, { taskReason }), "postSale")).toBe(
    "5月3日 销售单 01（第3天回访）：问到货\n2023年12月1日销售单",
  );
});

it("a customer is dormant from the 31st day, and a ranked one needs no reason", () => {
  const reason = (days: number) =>
    renkaTaskReason(task({ days_since_last_purchase: days }), "dormant");
  // 31.5 would pass the lower limit in `dormantDays`, so it has to be dropped when the card is
  // read.
  expect([30, 31, 31.5].map(reason)).toEqual(["原因", "距上次拿货 31 天", "原因"]);
  expect(renkaTaskReason(task({}), "rank")).toBe("");
});

it.each([
  [{ billCount: 1, pieces: 120, amount: 3456.5 }, "5月3日拿了 120 件，金额 ¥3,456.5"],
  [{ billCount: 3, pieces: 1200, amount: 12_345.674 }, "5月3日 · 3 笔合计 1,200 件，共 ¥12,345.67"],
  [{ billCount: 1, pieces: 0, amount: 1 }, ""],
  [{ billCount: 1, pieces: 1, amount: "1" }, ""],
])("the last sale %j reads %j", (sale, sentence) => {
  // Joining the values gives the whole sentence because they are returned in reading order;
  // reordering those properties would break this.
  const texts = lastSaleTexts(task({ lastPositiveSale: { businessDate: "2024-05-03", ...sale } }));
  expect(Object.values(texts ?? {}).join("")).toBe(sentence);
});

// 16:00 in UTC is midnight of May 3 in Shanghai, hence 0 days, while 23:59 the evening before
// counts as a full day. A future or an empty date has no valid count.
it.each([
  ["2024-05-02T16:00:00Z", "今天添加好友"],
  ["2024-05-02 23:59", "已添加好友 1 天"],
  ["2024-05-04", "加友时间待核实"],
  ["", "加友时间待核实"],
])("a friend added at %j: %s", (addedAt, text) => {
  const fields = {
    region: { status: "known", value: " 株洲 " },
    location: { status: "missing", value: "旧值" },
    area: { status: "known", value: " " },
  };
  const newCustomerProfile = { addedAt, businessDate: "2024-05-03", fields };
  const profile = task({ newCustomerProfile }).bizData.newCustomerProfile;
  if (!profile) throw new Error("No profile");
  expect(friendshipText(profile)).toBe(text);
  // The rows come in a fixed order. An old value is hidden when its status is "missing", a blank
  // one doesn't count as known, and the absent categories are still to be checked.
  expect(profileRows(profile).map(({ value }) => value)).toEqual([
    "株洲",
    "未了解",
    "待核实",
    "待核实",
  ]);
});

// The spaces around `pending` are gone before the comparison, so both texts are equal. 06:05 in
// UTC is 14:05 in Shanghai.
it("a purchase summary doesn't repeat itself as pending", () => {
  const purchaseSummary = {
    summary: "两手",
    pending: " 两手 ",
    requestedAt: "2024-05-03T06:05:00Z",
  };
  expect(purchaseSummaryTexts(task({ purchaseSummary }))).toEqual({
    time: "5月3日 14:05",
    summary: "两手",
    pending: "",
  });
});
