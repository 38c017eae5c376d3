import { LunarDay, LunarYear, SolarDay } from "tyme4ts";
import { twoDigits } from "@/core/numbers/twoDigits";

// Lunar dates for the date chooser. The calendar library is large, so only the lunar tab imports
// this file, when it is first shown.

const FIRST_YEAR = 1900;
const LAST_YEAR = 2030;

const NUMERALS = ["一", "二", "三", "四", "五", "六", "七", "八", "九", "十"];
const MONTH_NAMES = ["正", ...NUMERALS.slice(1), "冬", "腊"].map((name) => `${name}月`);

export interface LunarNode {
  value: number | string;
  label: string;
  leapMonth?: true;
  children?: LunarNode[];
}

/** Year, month ("leap-6" for a leap month) and day. */
export type LunarPath = [year: number, month: number | string, day: number];

export function dayName(day: number): string {
  if (day === 10) return "初十";
  if (day === 20) return "二十";
  if (day === 30) return "三十";
  return `${["初", "十", "廿"][Math.floor(day / 10)]}${NUMERALS[(day % 10) - 1]}`;
}

/** The years with their months and days. A year's months are computed when they are first read. */
export function LunarItems(): LunarNode[] {
  return Array.from({ length: LAST_YEAR - FIRST_YEAR + 1 }, (_, position) => {
    const year = FIRST_YEAR + position;
    let months: LunarNode[] | undefined;
    return {
      value: year,
      label: `${year}`,
      get children() {
        months ??= monthsOf(year);
        return months;
      },
    };
  });
}

function monthsOf(year: number): LunarNode[] {
  return LunarYear.fromYear(year)
    .getMonths()
    .map((month) => {
      const number = month.getMonth();
      const name = MONTH_NAMES[number - 1] ?? "";
      const children = Array.from({ length: month.getDayCount() }, (_, day) => ({
        value: day + 1,
        label: dayName(day + 1),
      }));
      return month.isLeap()
        ? { value: `leap-${number}`, label: `闰${name}`, leapMonth: true, children }
        : { value: number, label: name, children };
    });
}

/** The lunar date of a day; for a day outside the years on offer, the nearest one in them. */
export function toLunarPath(date: Date): LunarPath {
  const lunar = SolarDay.fromYmd(
    date.getFullYear(),
    date.getMonth() + 1,
    date.getDate(),
  ).getLunarDay();
  if (lunar.getYear() < FIRST_YEAR) return [FIRST_YEAR, 1, 1];
  if (lunar.getYear() > LAST_YEAR) {
    const month = LunarYear.fromYear(LAST_YEAR).getMonths().at(-1);
    return [LAST_YEAR, 12, month?.getDayCount() ?? 29];
  }
  const month = lunar.getLunarMonth();
  return [
    lunar.getYear(),
    month.isLeap() ? `leap-${month.getMonth()}` : month.getMonth(),
    lunar.getDay(),
  ];
}

/** The path with one level changed; a missing leap month or 30th becomes the one before it. */
export function turnLunarPath(path: LunarPath, level: number, value: number | string): LunarPath {
  const [year, month, day] = path.map((part, place) => (place === level ? value : part));
  const months = monthsOf(Number(year));
  const found =
    months.find((node) => node.value === month) ??
    months.find((node) => `leap-${node.value}` === month);
  const length = found?.children?.length ?? 29;
  return [Number(year), found?.value ?? 1, Math.min(Number(day), length)];
}

/** Local midnight of a lunar date. */
export function fromLunarPath([year, month, day]: LunarPath): Date {
  const number = typeof month === "string" ? -Number(month.slice("leap-".length)) : month;
  const solar = LunarDay.fromYmd(year, number, day).getSolarDay();
  return new Date(solar.getYear(), solar.getMonth() - 1, solar.getDay());
}

/** "2024-01-08"; a leap month reads as the ordinary month of its number. */
export function lunarText(date: Date): string {
  const [year, month, day] = toLunarPath(date);
  const number = String(month).replace("leap-", "");
  return `${year}-${number.padStart(2, "0")}-${twoDigits(day)}`;
}
