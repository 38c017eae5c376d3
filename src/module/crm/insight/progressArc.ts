import { clamp } from "@/core/numbers/clamp";

/**
 * The dash that fills part of a ring, from 12 o'clock: counter-clockwise for a rise, clockwise for
 * a fall, and the whole ring from 100 % on.
 */
export function progressArc(progress: number, size: number, strokeWidth: number) {
  const radius = (size - strokeWidth) / 2;
  const circumference = 2 * Math.PI * radius;
  const share = clamp(progress, -1, 1);
  return { radius, circumference, dashOffset: circumference * (1 + share) };
}
