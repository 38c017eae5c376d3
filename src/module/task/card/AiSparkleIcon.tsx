import { useId } from "react";
import { LinearGradient, Path, Stop, Svg } from "@/core/platform/vector";

const sparkle = (x: number, y: number, reach: number) =>
  `M${x} ${y - reach}Q${x} ${y} ${x + reach} ${y}Q${x} ${y} ${x} ${y + reach}` +
  `Q${x} ${y} ${x - reach} ${y}Q${x} ${y} ${x} ${y - reach}z`;

const SPARKLES = sparkle(19, 27, 19) + sparkle(38, 10, 10) + sparkle(40, 39, 7);

export function AiSparkleIcon({ size = 14 }: { size?: number }) {
  // In a browser ids are global to the page, and a gradient on a hidden screen paints nothing.
  const id = `sparkle${useId().replace(/\W/g, "")}`;
  return (
    <Svg width={size} height={size} viewBox="0 0 48 48" aria-hidden>
      <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
        <Stop offset="0" stopColor="#1B5CFE" />
        <Stop offset="1" stopColor="#32A7FE" />
      </LinearGradient>
      <Path d={SPARKLES} fill={`url(#${id})`} />
    </Svg>
  );
}
