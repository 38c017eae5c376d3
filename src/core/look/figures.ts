/*
 * Chooses colours, signs and font sizes for figures on screen. Trend figures are parsed to find
 * their direction, while table cells are judged by their text alone.
 */
import { colors } from "./colors";

type Row = Record<string, unknown>;

/** A growth figure. Its colour shows the direction, so only a percentage keeps its minus. */
export function getTrendValue(
  value: string | number | null | undefined,
  upColor = "#FF4732",
  downColor = "#12B827",
) {
  // Nothing to compare: placeholders, empty values and the number 0 come back unchanged in grey.
  if (!value || value === "-" || value === "/") {
    return { trendStyle: { color: colors.fontGray }, value };
  }
  const number = typeof value === "number" ? value : Number.parseFloat(value);
  // Text such as "暂无" parses to NaN, which fails both comparisons and so turns grey, like "0".
  const color = number > 0 ? upColor : number < 0 ? downColor : colors.fontGray;
  return { trendStyle: { color }, value: withoutSign(value, number) };
}

function withoutSign(value: string | number, number: number): string | number {
  if (typeof value === "number") return Math.abs(value);
  const isPercentage = value.endsWith("%");
  // Written as a negation so that NaN also returns here with its text untouched.
  if (!isPercentage && !(number < 0)) return value;
  const plain = value.replace(/^-/, "");
  return isPercentage && number < 0 ? `-${plain}` : plain;
}

export function getIncreaseFont(
  row: Row | null | undefined,
  field: string,
): { color?: string; text?: string } {
  if (!row) return {};
  const text = String(row[field] ?? "");
  // Must precede the test for a leading "-", or the bare dash would be coloured as a fall.
  if (text === "-" || text === "0%") return { color: colors.fontLabel, text };
  return { color: text.startsWith("-") ? colors.greenDown : colors.redUp, text };
}

export function getRandomColor(): string {
  const color = Math.floor(Math.random() * 0xffffff);
  return `#${color.toString(16).padStart(6, "0")}`;
}

/** A long figure is written smaller. */
export const setCountFontSize = (value: unknown, shortLength = 5, big = 24, small = 20) => ({
  fontSize: String(value).length <= shortLength ? big : small,
});
