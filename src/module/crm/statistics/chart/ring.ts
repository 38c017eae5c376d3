import { getRandomColor } from "@/core/look/figures";
import { toPercentage } from "@/core/numbers/percent";

const PALETTE = [
  "#FB4B77",
  "#FFC760",
  "#4FCCFF",
  "#4D93FF",
  "#7C4DFF",
  "#FA64F5",
  "#FF944D",
  "#A5DB7F",
  "#41DAD0",
  "#41ABDA",
];

export interface PerformanceClass {
  performanceClassName: string;
  performance: number;
}

export interface Slice {
  name: string;
  value: number;
}

export interface LegendEntry extends Slice {
  rate: string;
  color: string;
}

/** Positive values only: a class made negative by a refund doesn't change the others' shares. */
export const ringTotal = (slices: readonly Slice[]): number =>
  slices.reduce((total, { value }) => total + Math.max(value, 0), 0);

export function withShares<Part extends Slice>(slices: readonly Part[]) {
  const total = ringTotal(slices);
  return slices.map((slice) => ({
    ...slice,
    rate: toPercentage(slice.value > 0 ? slice.value / total : 0),
  }));
}

/** If all were zero the chart would draw equal parts, so it gets no slices. */
export const drawnSlices = <Part extends Slice>(slices: readonly Part[]): readonly Part[] =>
  ringTotal(slices) > 0 ? slices : [];

/** Classes beyond the palette get a new random colour on each call. */
export const legendEntries = (classes: readonly PerformanceClass[]): LegendEntry[] =>
  withShares(
    classes.map(({ performanceClassName, performance }, at) => ({
      name: performanceClassName,
      value: performance,
      color: PALETTE[at] ?? getRandomColor(),
    })),
  );

export function ringOption(entries: readonly LegendEntry[]) {
  return {
    series: [
      {
        type: "pie",
        radius: ["45%", "70%"],
        avoidLabelOverlap: false,
        label: { show: false, position: "center" },
        labelLine: { show: false },
        data: drawnSlices(entries).map((entry) => ({
          ...entry,
          itemStyle: { normal: { color: entry.color } },
        })),
      },
    ],
  };
}
