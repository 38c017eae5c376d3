import { toPercentage } from "@/core/numbers/percent";

export interface Slice {
  name: string;
  value: number;
}

/** Further slices take the chart's own colours. */
const PALETTE = ["#FF8633", "#13A794", "#2C5DE8"];

/** A refund makes a class negative; it takes nothing from the others' shares. */
export const ringTotal = (slices: readonly Slice[]): number =>
  slices.reduce((total, { value }) => total + Math.max(value, 0), 0);

export function ringOption(slices: readonly Slice[], valueSymbol: string) {
  const total = ringTotal(slices);
  // Slices of nothing would share the ring in equal parts.
  const drawn = total > 0 ? slices : [];
  return {
    series: [
      {
        type: "pie",
        radius: ["45%", "60%"],
        label: {
          show: true,
          // Else a figure with too little room would be cut.
          overflow: "none",
          alignTo: "edge",
          edgeDistance: 0,
          formatter: `{nameBold|{b}}\n{valueStyle|${valueSymbol}{c}}\n{percentStyle|{d}%}`,
          rich: {
            nameBold: { fontWeight: "500", fontSize: 14, color: "#222", lineHeight: 20 },
            percentStyle: { fontSize: 10, lineHeight: 14, color: "#666" },
            valueStyle: { fontSize: 12, color: "#666" },
          },
        },
        labelLine: { length: 6, length2: 6 },
        data: drawn.map(({ name, value }, at) => ({
          name,
          value,
          rate: value < 0 ? "0%" : toPercentage(value / total),
          color: PALETTE[at],
          itemStyle: { color: PALETTE[at] },
        })),
      },
    ],
  };
}
