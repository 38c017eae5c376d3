/*
 * Computes the sample reports from a list of orders that the caller has already narrowed to one
 * employee's scope. A maker returns two forms: a bundle of blocks to display, with amounts written
 * as text, and plain rows for an export, with the unrounded numbers. The world serves only as the
 * clock that decides which month is the current one. Makers keep no state, so running one again
 * later simply gives newer figures.
 */
import { dateTimeOf } from "../../businessTime";
import { provinces } from "../dictionaries";
import type { World } from "../world";
import { type Block, bundleOf, column } from "./bundle";
import {
  amountOf,
  buyersOf,
  inMonth,
  monthBefore,
  type Order,
  percent,
  ranked,
  share,
  yuan,
} from "./figures";

export interface ReportContent {
  bundle: unknown;
  /** What an export holds, the header first. */
  rows: (string | number)[][];
}

export type MakeReport = (world: World, orders: Order[]) => ReportContent;

/**
 * The titles are also the keys of `SAMPLE_REPORTS` and part of the questions in `answers.ts`,
 * where a saved report is found by its title.
 */
export const MONTH_SALES = "本月销售情况";
export const SALES_TREND = "近半年销售趋势";
export const REGION_SALES = "各地区销售对比";

const SOURCE = "数据来源：本地示例服务的客户与销售记录";

const report = (world: World, title: string, blocks: Block[]) =>
  bundleOf(title, blocks, `统计至 ${dateTimeOf(world.now()).slice(0, 16)}`, [SOURCE]);

type Write = (value: number) => string;

/**
 * The trend compares the raw numbers, not the written ones: 100.4 after 100.2 is "up", though
 * `yuan` writes both as ¥100.
 */
function figure(type: string, title: string, now: number, before: number, write: Write = String) {
  const trend = now > before ? "up" : now < before ? "down" : "flat";
  return { type, title, value: write(now), trend, compare: `上月 ${write(before)}` };
}

const series = (name: string, values: number[]) => ({ name, values, labels: values.map(yuan) });

/**
 * The current month comes first; callers destructure the pair by position.
 */
const thisAndLastMonth = (world: World, orders: Order[]) =>
  [inMonth(orders, monthBefore(world, 0)), inMonth(orders, monthBefore(world, 1))] as const;

const monthSales: MakeReport = (world, orders) => {
  const [now, before] = thisAndLastMonth(world, orders);
  const customers = ranked(now, ({ name }) => name);
  // Bars are relative to the leader, who has ratio 1: with 8000 at the top, a customer with 2000
  // gets 0.25. A month without orders gives an empty ranking.
  const ranking = customers.slice(0, 5).map(({ name, amount }, index) => ({
    rank: String(index + 1),
    label: name,
    value: yuan(amount),
    ratio: share(amount, customers[0]?.amount ?? 0),
  }));
  // Last month's figure is the target. The ratio isn't capped, so 1500 against 1200 gives 1.25 and
  // "125%"; a target of zero gives 0 and "0%", because `share` doesn't divide by zero.
  const goal = (label: string, measure: (some: Order[]) => number, write: Write) => {
    const [actual, target] = [measure(now), measure(before)];
    const ratio = share(actual, target);
    return { label, actual: write(actual), target: write(target), percent: percent(ratio), ratio };
  };
  return {
    bundle: report(world, MONTH_SALES, [
      figure("hero", "销售额", amountOf(now), amountOf(before), yuan),
      {
        type: "grid",
        across: 2,
        blocks: [
          figure("metric", "订单数", now.length, before.length),
          // Its comparison is shown under "追平上月".
          { ...figure("metric", "成交客户", buyersOf(now), buyersOf(before)), compare: undefined },
        ],
      },
      { type: "ranking", title: "客户排行", rows: ranking },
      {
        type: "progress",
        title: "追平上月",
        rows: [goal("销售额", amountOf, yuan), goal("成交客户", buyersOf, String)],
      },
    ]),
    rows: [
      ["客户", "订单数", "销售额"],
      ...customers.map((one) => [one.name, one.orders.length, one.amount]),
    ],
  };
};

const salesTrend: MakeReport = (world, orders) => {
  // Oldest first, as the chart's axis runs: in March 2025 from "2024-10" to "2025-03". `amounts`
  // keeps the same order, and the two are matched by index below.
  const months = [5, 4, 3, 2, 1, 0].map((back) => monthBefore(world, back));
  const amounts = months.map((month) => amountOf(inMonth(orders, month)));
  // Taken from `amounts` itself, so `indexOf` finds it again; on a tie the summary names the
  // earliest month.
  const best = Math.max(...amounts);
  const [now, before] = thisAndLastMonth(world, orders);
  return {
    bundle: report(world, SALES_TREND, [
      {
        type: "chart",
        title: "每月销售额",
        chart_type: "line",
        x_labels: months,
        series: [series("销售额", amounts)],
      },
      {
        type: "comparison",
        title: "本月与上月",
        columns: [column("本月"), column("上月")],
        rows: [
          { label: "销售额", values: [now, before].map((some) => yuan(amountOf(some))) },
          { label: "订单数", values: [now, before].map((some) => String(some.length)) },
        ],
      },
      {
        type: "narrative",
        title: "小结",
        paragraphs: [`销售额最高的是 ${months[amounts.indexOf(best)]}，为 ${yuan(best)}。`],
      },
      { type: "notice", level: "warning", text: "本月尚未结束，不宜与整月直接比较。" },
    ]),
    rows: [["月份", "销售额"], ...months.map((month, index) => [month, amounts[index] ?? 0])],
  };
};

const regionSales: MakeReport = (world, orders) => {
  const names = new Map(provinces().map(({ codeValue, codeName }) => [codeValue, codeName]));
  // Orders are grouped before they are split by month, so regions are ordered by their amount over
  // all time. A region without orders in these two months keeps its row, with zeros. Province
  // codes that the dictionary lacks are gathered under "其他".
  const regions = ranked(orders, ({ provinceId }) => names.get(provinceId) ?? "其他").map((one) => {
    const [now, before] = thisAndLastMonth(world, one.orders);
    return { name: one.name, now, before };
  });
  const largest = regions.slice(0, 4);
  const chart = {
    type: "chart",
    title: "主要地区销售额",
    chart_type: "bar",
    x_labels: largest.map(({ name }) => name),
    series: [
      series(
        "本月",
        largest.map(({ now }) => amountOf(now)),
      ),
      series(
        "上月",
        largest.map(({ before }) => amountOf(before)),
      ),
    ],
  };
  // The cells of a row must follow the columns: the region, then amount and count for this month,
  // then the same for last month.
  const table = {
    type: "table",
    title: "地区明细",
    columns: [
      column("地区"),
      ...["本月", "上月"].flatMap((month) => [column(month, "销售额"), column(month, "订单数")]),
    ],
    rows: regions.map(({ name, now, before }) => [
      name,
      ...[now, before].flatMap((some) => [yuan(amountOf(some)), String(some.length)]),
    ]),
  };
  return {
    bundle: report(world, REGION_SALES, [
      { type: "section", title: "按客户所在省份", blocks: [chart, table] },
      { type: "source_footer", lines: [SOURCE, "金额按四舍五入取整到元"] },
    ]),
    rows: [
      ["地区", "本月销售额", "上月销售额"],
      ...regions.map(({ name, now, before }) => [name, amountOf(now), amountOf(before)]),
    ],
  };
};

/** The reports that every employee has saved, by title. */
export const SAMPLE_REPORTS: Record<string, MakeReport> = {
  [MONTH_SALES]: monthSales,
  [SALES_TREND]: salesTrend,
  [REGION_SALES]: regionSales,
};
