import { clamp } from "@/core/numbers/clamp";

/**
 * The dash that draws a share of a ring which begins at 12 o'clock: a rise fills it counter-clockwise,
 * a fall clockwise, and from 100 % on it is full either way.
 */
export function progressArc(progress: number, size: number, strokeWidth: number) {
  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;
  const share = clamp(progress, -1, 1);
  return { radius, circumference, dashOffset: circumference * (1 + share) };
}
