import { clamp } from "@/core/numbers/clamp";
import { twoDigits } from "@/core/numbers/twoDigits";

/** One column of a date or time wheel. */
export interface PartColumn {
  part: DatePart;
  label: string;
  options: { value: number; label: string }[];
  value: number;
}

export type DatePart = "year" | "month" | "day" | "hour" | "minute";

const UNITS: Record<DatePart, string> = {
  year: "年",
  month: "月",
  day: "日",
  hour: "时",
  minute: "分",
};

/** The nearest moment that may be chosen. */
export const withinRange = (date: Date, min: Date, max: Date): Date =>
  new Date(clamp(date.getTime(), min.getTime(), max.getTime()));

export function column(part: DatePart, value: number, least: number, most: number): PartColumn {
  const options = Array.from({ length: most - least + 1 }, (_, position) => {
    const number = least + position;
    return { value: number, label: `${twoDigits(number)}${UNITS[part]}` };
  });
  return { part, label: UNITS[part], options, value };
}

/** Year, month and day; only days from `min` to `max` are on offer. */
export function dayColumns(date: Date, min: Date, max: Date): PartColumn[] {
  const [year, month] = [date.getFullYear(), date.getMonth()];
  const inFirstYear = year === min.getFullYear();
  const inLastYear = year === max.getFullYear();
  const inFirstMonth = inFirstYear && month === min.getMonth();
  const inLastMonth = inLastYear && month === max.getMonth();
  return [
    column("year", year, min.getFullYear(), max.getFullYear()),
    column(
      "month",
      month + 1,
      inFirstYear ? min.getMonth() + 1 : 1,
      inLastYear ? max.getMonth() + 1 : 12,
    ),
    column(
      "day",
      date.getDate(),
      inFirstMonth ? min.getDate() : 1,
      inLastMonth ? max.getDate() : daysInMonth(year, month),
    ),
  ];
}

export const timeColumns = (date: Date): PartColumn[] => [
  column("hour", date.getHours(), 0, 23),
  column("minute", date.getMinutes(), 0, 59),
];

export const daysInMonth = (year: number, month: number) => new Date(year, month + 1, 0).getDate();

/** The date with one part changed; a `day` that the new month lacks becomes its last. */
export function withPart(date: Date, part: DatePart, value: number, day = date.getDate()): Date {
  const changed = new Date(date);
  if (part === "hour") changed.setHours(value);
  else if (part === "minute") changed.setMinutes(value);
  else if (part === "day") changed.setDate(value);
  else {
    const year = part === "year" ? value : date.getFullYear();
    const month = part === "month" ? value - 1 : date.getMonth();
    changed.setFullYear(year, month, Math.min(day, daysInMonth(year, month)));
  }
  return changed;
}

/** Local midnight of the day that the string starts with, as "YYYY-MM-DD"; otherwise undefined. */
export function parseDay(text: string | undefined): Date | undefined {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text ?? "") ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : undefined;
}
