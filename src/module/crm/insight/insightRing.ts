/*
 * Builds the option object of a ring-shaped pie chart from slices. They pass through drawnSlices
 * and withShares, and each result is spread into a data entry with its colour.
 */
import { drawnSlices, type Slice, withShares } from "../statistics/chart/ring";

/** Further slices take the chart's own colours. */
const PALETTE = ["#FF8633", "#13A794", "#2C5DE8"];

/**
 * `valueSymbol` goes into the label template as it stands, before `{c}`, the slice's value.
 * Colours go by position in the list that drawnSlices returns, not in `slices`.
 */
export function ringOption(slices: readonly Slice[], valueSymbol: string) {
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
        data: withShares(drawnSlices(slices)).map((slice, at) => ({
          ...slice,
          color: PALETTE[at],
          itemStyle: { color: PALETTE[at] },
        })),
      },
    ],
  };
}
