/*
 * Reads the monthly figures of a trend and builds the ECharts option from them. The reader makes
 * three lists from the same rows, so equal positions belong to the same month, and the chart
 * relies on that.
 */
import { asNumber, asPage } from "@/core/reading/answer";
import { formatNumberExtended } from "../../statistics/coreIndex/performanceColumns";
import { categoryAxis, unitCaption, valueAxis } from "../chartLook";

export interface Trend {
  xData: readonly string[];
  targetData: readonly string[];
  performanceData: readonly string[];
}

const readMonths = asPage({ month: asNumber, target: asNumber, performance: asNumber });

export function readTrend(data: unknown): Trend {
  const { rows } = readMonths(data);
  // Month 3 becomes "3月"; a missing month or 0 gets an empty label but keeps its place, so the
  // values don't shift.
  return {
    xData: rows.map(({ month }) => (month ? `${month}月` : "")),
    targetData: rows.map(({ target }) => formatNumberExtended(target)),
    performanceData: rows.map(({ performance }) => formatNumberExtended(performance)),
  };
}

const line = (name: string, color: string, data: readonly string[]) => ({
  name,
  type: "line",
  itemStyle: { color },
  data,
});

/**
 * The legend finds its series by name, so both texts must be the same in `legend.data` and in
 * `series`.
 */
export const trendChart = ({
  xData = [],
  performanceData = [],
  targetData = [],
}: Partial<Trend>) => ({
  legend: {
    data: ["业绩", "目标"],
    icon: "circle",
    itemWidth: 8,
    itemHeight: 8,
    itemGap: 30,
    orient: "horizontal",
    top: "5%",
    textStyle: { color: "#666666" },
  },
  grid: { left: "10%", right: "10%", top: "25%", bottom: "15%" },
  graphic: unitCaption("2%", "10%"),
  xAxis: categoryAxis(xData),
  yAxis: valueAxis(),
  series: [line("业绩", "#FB4B77", performanceData), line("目标", "#FF9E3D", targetData)],
});
