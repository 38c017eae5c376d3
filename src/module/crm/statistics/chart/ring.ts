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

export interface LegendEntry {
  name: string;
  value: number;
  rate: string;
  color: string;
}

/** A class that lost money has no share. Beyond the palette each call draws other colours. */
export function legendEntries(classes: readonly PerformanceClass[]): LegendEntry[] {
  const total = classes.reduce((sum, { performance }) => sum + Math.max(performance, 0), 0);
  return classes.map(({ performanceClassName, performance }, at) => ({
    name: performanceClassName,
    value: performance,
    rate: toPercentage(performance > 0 ? performance / total : 0),
    color: PALETTE[at] ?? getRandomColor(),
  }));
}

export const ringOption = (entries: readonly LegendEntry[]) => ({
  series: [
    {
      type: "pie",
      radius: ["45%", "70%"],
      avoidLabelOverlap: false,
      label: { show: false, position: "center" },
      labelLine: { show: false },
      data: entries.map((entry) => ({ ...entry, itemStyle: { normal: { color: entry.color } } })),
    },
  ],
});
