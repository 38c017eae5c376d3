import { decimal } from "./decimal";

function isNumber(value: unknown): boolean {
  if (String(value).includes(" ")) return false;
  return Number.isFinite(typeof value === "string" ? Number(value) : value);
}

export const numberUtils = {
  /** From ten thousand on a number is written in ten thousands: 25000 as "2.50w". */
  number2W(value: number): string {
    if (value < 10_000) return String(value);
    return `${decimal
      .round(value / 10_000, 2)
      .toFixed(2)
      .replace(".00", "")}w`;
  },

  numToZore: <T>(value: T): T | 0 => (isNumber(value) ? value : 0),

  /** The rounded number; what is no number comes back as it is. */
  toFixed<T>(value: T | 0 = 0, places = 2): T | number {
    return isNumber(value) ? decimal.round(Number(value), places) : value;
  },

  /** Whether a number or a text spells a finite number; the empty text does. */
  isNumber,

  isDot: (value: unknown): boolean => String(value).includes("."),

  times: (...values: (number | string)[]): number => decimal.times(...values.map(Number)),

  NP: decimal,

  percentToNumber(value: number | string): number {
    const number = Number(typeof value === "string" ? value.replace("%", "") : value);
    return Number.isFinite(number) ? number / 100 : 0;
  },
};
