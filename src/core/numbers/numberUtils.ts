import { decimal } from "./decimal";

function isNumber(value: unknown): boolean {
  if (String(value).includes(" ")) return false;
  return Number.isFinite(typeof value === "string" ? Number(value) : value);
}

export const numberUtils = {
  /** Numbers from 10,000 are written in units of 10,000: 25000 as "2.50w". */
  number2W(value: number): string {
    if (value < 10_000) return String(value);
    return `${decimal
      .round(value / 10_000, 2)
      .toFixed(2)
      .replace(".00", "")}w`;
  },

  numToZore: <T>(value: T): T | 0 => (isNumber(value) ? value : 0),

  /** The rounded number; anything but a number comes back unchanged. */
  toFixed<T>(value: T | 0 = 0, places = 2): T | number {
    return isNumber(value) ? decimal.round(Number(value), places) : value;
  },

  /** Whether this is a finite number, or a string that spells one; the empty string counts too. */
  isNumber,

  isDot: (value: unknown): boolean => String(value).includes("."),

  times: (...values: (number | string)[]): number => decimal.times(...values.map(Number)),

  NP: decimal,

  percentToNumber(value: number | string): number {
    const number = Number(typeof value === "string" ? value.replace("%", "") : value);
    return Number.isFinite(number) ? number / 100 : 0;
  },
};
