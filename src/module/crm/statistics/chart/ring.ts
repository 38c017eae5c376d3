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

export function ringOption(entries: readonly LegendEntry[]) {
  // Classes of nothing would share the ring in equal parts.
  const drawn = entries.some(({ value }) => value > 0) ? entries : [];
  return {
    series: [
      {
        type: "pie",
        radius: ["45%", "70%"],
        avoidLabelOverlap: false,
        label: { show: false, position: "center" },
        labelLine: { show: false },
        data: drawn.map((entry) => ({ ...entry, itemStyle: { normal: { color: entry.color } } })),
      },
    ],
  };
}
