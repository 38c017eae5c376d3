/*
 * Draws a chart as coloured SVG shapes, with the figures of each series listed as text below. The
 * geometry of the whole chart and the list of text lines are each computed once per display.
 * Sideways scrolling then picks a range of pieces, and each piece cuts its share out of that one
 * geometry. A colour depends only on the index of a series, which is what ties a shape to its name
 * in the list.
 */
import { memo, useMemo } from "react";
import { StyleSheet, View } from "react-native";
import { theme } from "@/component/theme";
import { TEXT_FONT } from "@/core/platform/font";
import { Circle, Line, Polyline, Rect, Svg, SvgText } from "@/core/platform/vector";
import { GREEN, type } from "../look";
import { placed, placesBetween } from "../placed";
import { NearView } from "../scroll/NearView";
import { PIECE_WIDTH, Sideways } from "../scroll/Sideways";
import type { Display } from "./blocks";
import {
  CHART_HEIGHT,
  type ChartGeometry,
  chartGeometry,
  chartPiece,
  DOT_RADIUS,
  LABEL_Y,
} from "./chartGeometry";
import { ReportText } from "./ReportText";

const PALETTE = [GREEN, "#2F6FDE", "#C96A0A", "#8552D0", "#D0406E"];
/**
 * A sixth series has index 5 and gets the first colour again, since 5 % 5 is 0.
 */
const colourOf = (series: number) => PALETTE[series % PALETTE.length];

interface FigureLine {
  text: string;
  /** Only for the line that names a series. */
  colour?: string;
}

/**
 * Two series over three labels give 2 × (1 + 3) = 8 lines. The check of a chart display makes
 * `labels` and `x_labels` equally long, so `x_labels[at]` exists for each figure.
 */
const figureLines = ({ series, x_labels }: Display<"chart">): FigureLine[] =>
  series.flatMap(({ name, labels }, index) => [
    { text: name, colour: colourOf(index) },
    ...labels.map((figure, at) => ({ text: `${x_labels[at]}：${figure}` })),
  ]);

/**
 * Has to agree with what `drawLine` renders: a line with a colour is a series name, in bold and
 * with padding above it.
 */
const lineHeight = ({ colour }: FigureLine) => (colour ? 26 : 20);

const drawLine = ({ text, colour }: FigureLine) => (
  <ReportText
    style={colour ? [type.bold, styles.series, { color: colour }] : type.caption}
    text={text}
  />
);

const plotHeight = () => CHART_HEIGHT;

/** Android makes one bitmap of each SVG, and that of a whole wide chart would crash the app. */
const drawPlot = (chart: ChartGeometry) => (
  <Sideways width={chart.width}>
    {(first, end) => (
      <View style={[styles.plot, { paddingLeft: first * PIECE_WIDTH }]}>
        {placesBetween(first, end).map((place) => (
          <Piece key={place} chart={chart} from={place * PIECE_WIDTH} />
        ))}
      </View>
    )}
  </Sideways>
);

/** The plot shows the shape; the lines under it carry the exact figures. */
export function Chart({ display }: { display: Display<"chart"> }) {
  // A list of one row, because `NearView` takes rows. The memo keeps the geometry the same object,
  // without which the memo of `Piece` could not hold.
  const plot = useMemo(() => [chartGeometry(display)], [display]);
  const lines = useMemo(() => figureLines(display), [display]);
  return (
    <View>
      <View accessible role="img" aria-label={display.title || "图表"}>
        <NearView isHeavy rows={plot} heightOf={plotHeight} draw={drawPlot} />
      </View>
      <NearView rows={lines} heightOf={lineHeight} draw={drawLine} />
    </View>
  );
}

const Piece = memo(function Piece({ chart, from }: { chart: ChartGeometry; from: number }) {
  const to = Math.min(chart.width, from + PIECE_WIDTH);
  const { width, baseLine, bars, lines, dots, labels } = chartPiece(chart, from, to);
  // The view box starts at `from`, so the shapes keep the coordinates of the whole chart and need
  // no shifting.
  return (
    <Svg width={width} height={CHART_HEIGHT} viewBox={`${from} 0 ${width} ${CHART_HEIGHT}`}>
      <Line x1={baseLine.from} x2={baseLine.to} y1={baseLine.y} y2={baseLine.y} stroke="#C5CCC9" />
      {placed(bars).map(([place, { series, ...bar }]) => (
        <Rect key={place} {...bar} fill={colourOf(series)} />
      ))}
      {placed(lines).map(([place, { series, points }]) => (
        <Polyline
          key={place}
          points={points.map(({ x, y }) => `${x},${y}`).join(" ")}
          fill="none"
          stroke={colourOf(series)}
          strokeWidth={2}
        />
      ))}
      {placed(dots).map(([place, { series, x, y }]) => (
        <Circle key={place} cx={x} cy={y} r={DOT_RADIUS} fill={colourOf(series)} />
      ))}
      {labels.map(({ x, text }) => (
        <SvgText
          key={x}
          x={x}
          y={LABEL_Y}
          textAnchor="middle"
          fontFamily={TEXT_FONT}
          fontSize={11}
          fill={theme.color.textSecondary}
        >
          {text}
        </SvgText>
      ))}
    </Svg>
  );
});

const styles = StyleSheet.create({
  plot: { flexDirection: "row", height: CHART_HEIGHT },
  series: { paddingTop: theme.space.xs },
});
