/*
 * Draws a growth rate as a ring with the percentage and a caption inside. An unknown rate and a
 * rate of 0 both leave the grey ring bare; only the text tells them apart.
 */
import { View } from "react-native";
import { fitFigure } from "@/component/label/fitFigure";
import { NO_FIGURE } from "@/core/numbers/figure";
import { Circle, Svg, SvgText } from "@/core/platform/vector";
import { stringUtils } from "@/core/text/stringUtils";
import { progressArc } from "./progressArc";

interface CircularProgressProps {
  /** 0.25 is 25 %; undefined if unknown. */
  progress: number | undefined;
  size?: number;
  strokeWidth?: number;
}

const CAPTION = "回款同比率";

export function CircularProgress({
  progress,
  size = 120,
  strokeWidth = 10,
}: CircularProgressProps) {
  // The dash and its gap are each one circumference long, and the offset picks the visible part. A
  // progress of 0.125 shifts by 1.125 rings, so the last eighth before the top is drawn; -0.2
  // shifts by 0.8, so the first fifth after the top is.
  const { radius, circumference, dashOffset } = progressArc(progress ?? 0, size, strokeWidth);
  const middle = size / 2;
  const ring = { cx: middle, cy: middle, r: radius, strokeWidth, fill: "none" };
  const percent = progress === undefined ? NO_FIGURE : String(stringUtils.toPercent(progress));
  // The hole is 2 * radius - strokeWidth wide. Taking off one more stroke width leaves half a
  // stroke free on either side of the text.
  const room = { width: 2 * radius - 2 * strokeWidth, size: 20 };
  return (
    <View accessible role="img" aria-label={`${CAPTION} ${percent}`}>
      <Svg width={size} height={size}>
        <Circle {...ring} stroke="#E6E6E6" />
        {/* A dash of no length would still leave its round cap as a dot. */}
        {!!progress && (
          <Circle
            {...ring}
            stroke="#2C5DE8"
            strokeLinecap="round"
            strokeDasharray={`${circumference} ${circumference}`}
            strokeDashoffset={dashOffset}
            transform={`rotate(-90 ${middle} ${middle})`}
          />
        )}
        <SvgText
          x={middle}
          y={middle - 4}
          textAnchor="middle"
          fontSize={fitFigure(percent, "", room).size}
          fontWeight="bold"
          fill="#222"
        >
          {percent}
        </SvgText>
        <SvgText x={middle} y={middle + 18} textAnchor="middle" fontSize={12} fill="#666">
          {CAPTION}
        </SvgText>
      </Svg>
    </View>
  );
}
