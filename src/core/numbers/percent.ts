import { decimal } from "./decimal";

/** What a column of percentages sorts by: whole percents, so that 12.5% and 12.9% are equal. */
export function percentToPoint(value: string | number): number {
  if (value === "/") return 0;
  const percent = Number(String(value).replace("%", ""));
  return Math.floor(decimal.round(percent, 6)) / 100;
}

export function toPercentage(fraction: unknown, decimals = 0): string {
  if (typeof fraction !== "number" || !fraction) return "0%";
  if (fraction === 1) return "100%";
  return `${decimal.round(decimal.times(fraction, 100), decimals).toFixed(decimals)}%`;
}
