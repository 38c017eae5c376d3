/*
 * Turns department rows into the option object of an ECharts bar chart, with three amounts per
 * department and, for periods that have targets, a line for the target. Names and values are taken
 * from the rows in the same order, so a position on the axis means the same department in every
 * series.
 */
import { formatNumberExtended } from "../../statistics/coreIndex/performanceColumns";
import { categoryAxis, unitCaption, valueAxis } from "../chartLook";
import type { Amount } from "../comparison";
import { isDaily, type PaymentPeriod } from "../period";
import type { DepartmentRow } from "./departmentRows";

const BARS: { name: string; field: Amount; color: string }[] = [
  { name: "发生业绩", field: "proPerformance", color: "#FFC760" },
  { name: "回款业绩", field: "performance", color: "#FF944D" },
  { name: "竞赛业绩", field: "payPerformance", color: "#4FCCFF" },
];

/** More departments are reached by dragging the chart. */
const DEPARTMENTS_ON_VIEW = 4;

export function departmentChart(rows: readonly DepartmentRow[], period: PaymentPeriod) {
  const values = (field: Amount | "target") => rows.map((row) => formatNumberExtended(row[field]));
  const bars = BARS.map(({ name, field, color }) => ({
    name,
    type: "bar",
    barWidth: 6,
    itemStyle: { color },
    data: values(field),
  }));
  const targetLine = {
    name: "目标",
    type: "line",
    smooth: false,
    symbolSize: 4,
    lineStyle: { color: "#FDC9D6" },
    itemStyle: { color: "#FB4B77" },
    data: values("target"),
  };
  // Without the line its legend entry disappears too, since the legend is built from the same
  // list.
  const lines = isDaily(period) ? [] : [targetLine];
  // The zoom window is a percentage of the rows: 10 departments give an end of 40, while 2 would
  // give 200 and are capped at 100. No rows divide by zero, and the cap turns that Infinity into
  // 100 as well.
  return {
    legend: {
      orient: "horizontal",
      itemWidth: 8,
      itemHeight: 8,
      itemGap: 20,
      textStyle: { fontSize: 10, color: "#666" },
      data: [
        ...lines.map(({ name }) => ({ name })),
        ...bars.map(({ name }) => ({ name, icon: "rect" })),
      ],
    },
    grid: { left: "15%", right: "10%", top: "25%", bottom: "20%" },
    dataZoom: [
      { type: "inside", start: 0, end: Math.min(100, (DEPARTMENTS_ON_VIEW / rows.length) * 100) },
    ],
    graphic: unitCaption("5%", "12%"),
    xAxis: categoryAxis(rows.map(({ depName = "" }) => depName)),
    yAxis: valueAxis("{value}w"),
    series: [...bars, ...lines],
  };
}
