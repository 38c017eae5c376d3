/*
 * Turns the checked values of a chart into shapes with x and y positions, and cuts pieces out of
 * the result. All series share one scale and one base line at zero. Each series is split at its
 * nulls into runs, from which the lines and the dots or bars are made. A piece also keeps shapes
 * just beyond its edges, so that what crosses an edge is drawn in both pieces.
 */
import type { Display } from "./blocks";

export const CHART_HEIGHT = 210;
export const LABEL_Y = 186;
export const DOT_RADIUS = 3;

interface Point {
  x: number;
  y: number;
}

export interface ChartGeometry {
  width: number;
  baseLine: { from: number; to: number; y: number };
  bars: (Point & { series: number; width: number; height: number })[];
  lines: { series: number; points: Point[] }[];
  dots: (Point & { series: number })[];
  labels: { x: number; text: string }[];
}

/** Maps values to y positions. The range from 25 to 160 spans all values, and always 0. */
function scaleOf(values: number[]): (value: number) => number {
  // Divided first: the difference between two huge values could be Infinity.
  const largest = Math.max(1, ...values.map(Math.abs));
  const low = Math.min(0, ...values) / largest;
  // With only zeros, or no values at all, the span would be 0. Using 1 avoids dividing by zero and
  // puts zeros at y 160.
  const span = Math.max(0, ...values) / largest - low || 1;
  // For 1, 2 and 4 the largest is 4, `low` is 0 and the span 1, so 2 lands at 160 - 0.5 × 135 =
  // 92.5 and 4 at 25.
  return (value) => 160 - ((value / largest - low) / span) * 135;
}

function shortLabel(label: string): string {
  // Split by code points, so that the cut cannot halve a surrogate pair.
  const letters = [...label];
  return letters.length > 10 ? `${letters.slice(0, 9).join("")}…` : label;
}

/** The runs of points between the gaps. */
function runsOf(points: (Point | undefined)[]): Point[][] {
  // A gap at either end, or two in a row, leaves an empty run. It adds no dots, and the filter on
  // lines drops it.
  const runs: Point[][] = [[]];
  for (const point of points) {
    if (point) runs.at(-1)?.push(point);
    else runs.push([]);
  }
  return runs;
}

export function chartGeometry({ chart_type, x_labels, series }: Display<"chart">): ChartGeometry {
  // Four labels with one series need 4 × 64 = 256 and get the minimum of 300. Then `step` is 62.5,
  // and the label with index 2 is centred at 38 + 2.5 × 62.5 = 194.25.
  const width = Math.max(300, x_labels.length * Math.max(64, 22 * series.length));
  const step = (width - 50) / Math.max(1, x_labels.length);
  const centreOf = (index: number) => 38 + (index + 0.5) * step;
  const yOf = scaleOf(series.flatMap(({ values }) => values.filter((value) => value !== null)));
  const base = yOf(0);

  const runs = series.flatMap(({ values }, index) =>
    runsOf(
      values.map((value, at) => (value === null ? undefined : { x: centreOf(at), y: yOf(value) })),
    ).map((points) => ({ series: index, points })),
  );
  const dots = runs.flatMap((run) => run.points.map((point) => ({ ...point, series: run.series })));
  // Dividing by one more than the number of series leaves at least the width of a bar free between
  // groups.
  const barWidth = Math.min(20, step / (series.length + 1));
  // With two series and bars of 20, the first starts 20 left of the centre and the second right at
  // it. A zero still gets a height of 1, so that it can be seen.
  const barOf = (dot: (typeof dots)[number]) => ({
    series: dot.series,
    x: dot.x + (dot.series - series.length / 2) * barWidth,
    y: Math.min(dot.y, base),
    width: barWidth - 2,
    height: Math.max(1, Math.abs(dot.y - base)),
  });

  return {
    width,
    baseLine: { from: 30, to: width - 4, y: base },
    labels: x_labels.map((label, index) => ({ x: centreOf(index), text: shortLabel(label) })),
    ...(chart_type === "bar"
      ? { bars: dots.map(barOf), lines: [], dots: [] }
      : { bars: [], lines: runs.filter(({ points }) => points.length > 1), dots }),
  };
}

/** No label, bar or dot reaches further than this from its x. */
const REACH = 60;

/** The part of a chart between two x positions, in the coordinates of the whole. */
export function chartPiece(chart: ChartGeometry, from: number, to: number): ChartGeometry {
  const shows = ({ x }: { x: number }) => x >= from - REACH && x <= to + REACH;
  // A point stays if the line to either neighbour reaches the piece. Of points at 100, 500 and
  // 900, the piece from 200 to 400 keeps 100 and 500, though neither lies in it.
  const crossing = (points: Point[]) =>
    points.filter(({ x }, index) => {
      const [before = x, after = x] = [points[index - 1]?.x, points[index + 1]?.x];
      return after >= from && before <= to;
    });
  const { baseLine } = chart;
  return {
    width: to - from,
    baseLine: { ...baseLine, from: Math.max(from, baseLine.from), to: Math.min(to, baseLine.to) },
    labels: chart.labels.filter(shows),
    bars: chart.bars.filter(shows),
    dots: chart.dots.filter(shows),
    lines: chart.lines
      .map(({ series, points }) => ({ series, points: crossing(points) }))
      .filter(({ points }) => points.length > 1),
  };
}
