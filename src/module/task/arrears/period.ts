// The period of the arrears list. It follows the phone's calendar, not the business day.

import { twoDigits } from "@/core/numbers/twoDigits";

export type PeriodType = "lastMonth" | "thisMonth" | "custom";

/** Both days are included and written YYYY-MM-DD, so that they compare as strings. */
export interface PeriodValue {
  type: PeriodType;
  prodate1: string;
  prodate2: string;
}

export type PeriodEnd = "prodate1" | "prodate2";
type Range = [first: string, last: string];

export const PERIOD_NAMES: Record<PeriodType, string> = {
  lastMonth: "上月",
  thisMonth: "本月",
  custom: "自定义",
};

export const formatDate = (date: Date): string =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;

/** Midnight of that day; now for any other text. */
export function parseDate(text: string): Date {
  const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)$/.exec(text) ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : new Date();
}

export const getLastMonthRange = (now = new Date()): Range => [
  formatDate(new Date(now.getFullYear(), now.getMonth() - 1, 1)),
  formatDate(new Date(now.getFullYear(), now.getMonth(), 0)),
];

const getThisMonthRange = (now = new Date()): Range => [
  formatDate(new Date(now.getFullYear(), now.getMonth(), 1)),
  formatDate(now),
];

function getRangeByType(type: PeriodType, now = new Date()): Range | undefined {
  if (type === "lastMonth") return getLastMonthRange(now);
  return type === "thisMonth" ? getThisMonthRange(now) : undefined;
}

/** A month sets its own days; a custom period starts from the current ones. */
export function withType(period: PeriodValue, type: PeriodType, now = new Date()): PeriodValue {
  const [prodate1, prodate2] = getRangeByType(type, now) ?? [period.prodate1, period.prodate2];
  return { type, prodate1, prodate2 };
}

/** If one end lies past the other, both are on the day of `end`. */
export function inOrder(period: PeriodValue, end: PeriodEnd): PeriodValue {
  const { [end]: day, prodate1, prodate2 } = period;
  return prodate1 > prodate2 ? { ...period, prodate1: day, prodate2: day } : period;
}

export const choosableDays = (now = new Date()) => ({
  min: new Date(now.getFullYear() - 5, 0, 1),
  max: now,
});

export function periodLabel({ type, prodate1, prodate2 }: PeriodValue): string {
  if (type !== "custom") return PERIOD_NAMES[type];
  return [prodate1, prodate2].map((day) => day.replace(/^\d{4}-/, "")).join("~");
}
