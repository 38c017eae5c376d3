/*
 * Draws the editor's picture and video icons as vectors: a shared frame paints a blue gradient
 * tile, and each icon lays its white sign on top.
 */
import { type ReactNode, useId } from "react";
import { Circle, Defs, LinearGradient, Path, Rect, Stop, Svg } from "@/core/platform/vector";

interface IconProps {
  size?: number;
}

function Frame({ size = 22, children }: IconProps & { children: ReactNode }) {
  // With a fixed id a browser could take the gradient of a hidden screen, and draw nothing.
  const gradient = useId();
  // Signs are drawn in a square of 24 units whatever the size: at size 36 one unit is 1.5 wide.
  // They are hidden from screen readers, so a button needs a text or label of its own.
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <Defs>
        <LinearGradient id={gradient} x1="0" y1="0" x2="1" y2="1">
          <Stop offset="0" stopColor="#6C9BFF" />
          <Stop offset="1" stopColor="#2C5DE8" />
        </LinearGradient>
      </Defs>
      <Rect x={1} y={2} width={22} height={20} rx={5} fill={`url(#${gradient})`} />
      {children}
    </Svg>
  );
}

export const MomentsImageIcon = (props: IconProps) => (
  <Frame {...props}>
    <Circle cx={8} cy={8.5} r={1.8} fill="#fff" />
    <Path
      d="M5 17.5l4.2-4.2 2.8 2.7 3.6-4.5 3.6 4.3"
      fill="none"
      stroke="#fff"
      strokeWidth={1.7}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Frame>
);

export const MomentsVideoIcon = (props: IconProps) => (
  <Frame {...props}>
    <Path d="M9.5 7.8v8.4l7-4.2z" fill="#fff" />
  </Frame>
);
