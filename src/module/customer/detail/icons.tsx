/*
 * Two vector icons that scale with size and take one tint from color, with defaults for both.
 */
import { LineSign } from "@/component/Icon";
import { Circle, Path, Svg } from "@/core/platform/vector";

interface IconProps {
  size?: number;
  color?: string;
}

export const AiSparkle = ({ size = 18, color = "#587DF1" }: IconProps) => (
  <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24">
    <Path fill={color} d="M10 4Q11.4 12.6 19 13.5Q11.4 14.4 10 23Q8.6 14.4 1 13.5Q8.6 12.6 10 4Z" />
    <Path fill={color} d="M19 1Q19.6 4.4 23 5Q19.6 5.6 19 9Q18.4 5.6 15 5Q18.4 4.4 19 1Z" />
  </Svg>
);

/**
 * The path goes to LineSign and the ring is its child; both use lineWidth 1.7 and the same color,
 * so change them together.
 */
export const EditBindIcon = ({ size = 24, color = "#1D2125" }: IconProps) => (
  <LineSign lines="M8 16l.6-3 5.6-5.6 2.4 2.4-5.6 5.6z" size={size} color={color} lineWidth={1.7}>
    <Circle cx={12} cy={12} r={10} fill="none" stroke={color} strokeWidth={1.7} />
  </LineSign>
);
