import { colors } from "./colors";
import { envConfig } from "./config";
import { durationUtils } from "./date/durations";
import { decimal } from "./decimal";
import { intentionOptions } from "./enums/crm";
import { joinUrl } from "./url";

type Row = Record<string, unknown>;
type Code = string | number;

/** An entry of a dictionary, and what a picker needs of it. */
export interface DictEntry {
  codeName: string;
  codeValue: Code;
  items?: DictEntry[];
}

export interface PickerEntry extends DictEntry {
  label: string;
  value: Code;
  children?: { label: string; value: Code }[];
}

export interface DepartmentNode {
  id: Code;
  depName: string;
  childList?: DepartmentNode[] | null;
}

/** Where a stored document or picture is downloaded from. Short ids are of the older store. */
export function getHttpImgUrl(id?: string | null, thumbnail = false): string {
  if (!id) return "";
  if (id.length >= 18) return `${envConfig.imageUrl[0]}/doc/stream/${id}`;
  const address = joinUrl(envConfig.entranceServerUrl, `readFile.do?fileid=${id}`);
  return thumbnail ? `${address}&thumbflag=1` : address;
}

/** A growth figure: the colour says where it goes, so only a percentage keeps its sign. */
export function getTrendValue(
  value: string | number | null | undefined,
  upColor = "#FF4732",
  downColor = "#12B827",
) {
  if (!value || value === "-" || value === "/") {
    return { trendStyle: { color: colors.fontGray }, value };
  }
  const number = typeof value === "number" ? value : Number.parseFloat(value);
  const color = number > 0 ? upColor : number < 0 ? downColor : colors.fontGray;
  return { trendStyle: { color }, value: withoutSign(value, number) };
}

function withoutSign(value: string | number, number: number): string | number {
  if (typeof value === "number") return Math.abs(value);
  const isPercentage = value.endsWith("%");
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
  if (text === "-" || text === "0%") return { color: colors.fontLabel, text };
  return { color: text.startsWith("-") ? colors.greenDown : colors.redUp, text };
}

/** Sections by first letter for a list with an index bar. Accepts the list's JSON text too. */
export async function format2IndexBarData<T extends object>(
  rows: T[] | string | null | undefined,
  field = "codeName",
) {
  const data: T[] = typeof rows === "string" && rows ? JSON.parse(rows) : rows || [];
  const { letterSections } = await import("./letters");
  const resData = letterSections(data, field);
  return { letters: resData.map((section) => section.title), resData, data };
}

/** A department tree as dictionary entries, level by level. */
export function flattenTree(tree: DepartmentNode[] | null | undefined): DictEntry[] {
  const flat: DictEntry[] = [];
  for (let level = tree ?? []; level.length > 0; ) {
    for (const { depName, id } of level) flat.push({ codeName: depName, codeValue: id });
    level = level.flatMap((node) => node.childList ?? []);
  }
  return flat;
}

const toChoices = (items: DictEntry[]) =>
  items.map(({ codeName, codeValue }) => ({ label: codeName, value: codeValue }));

const toPicker = (entry: DictEntry, children?: PickerEntry["children"]): PickerEntry =>
  Object.assign(entry, { label: entry.codeName, value: entry.codeValue }, children && { children });

/** Extends the entries for a picker of two columns, of which the second may not be empty. */
export const formatToPickerData = (entries: DictEntry[]): PickerEntry[] =>
  entries.map((entry) =>
    toPicker(entry, entry.items?.length ? toChoices(entry.items) : [{ label: "", value: "" }]),
  );

/** Extends the entries for a picker whose second column is there only for those with items. */
export const formatCityData2Picker = (entries: DictEntry[]): PickerEntry[] =>
  entries.map((entry) => toPicker(entry, entry.items && toChoices(entry.items)));

/** The names of a choice of two levels; a missing second level repeats the first. */
export function getCodeName(
  entries: DictEntry[],
  chosen: readonly [Code, Code?] | null | undefined,
): string[] | undefined {
  if (!chosen) return undefined;
  const [first, second] = chosen;
  return entries
    .filter((entry) => entry.codeValue === first)
    .flatMap(({ codeName, items }) => [
      codeName,
      items?.find((item) => item.codeValue === second)?.codeName ?? codeName,
    ]);
}

/** The first entry of that name in any of the groups. */
export const getCityInfo = (
  groups: { items?: DictEntry[] }[] | null | undefined,
  name: string,
): DictEntry | undefined =>
  groups?.flatMap((group) => group.items ?? []).find((city) => city.codeName === name);

/** Position of the first new row (without `id`) that repeats an earlier row's value, or -1. */
export function findFirstDuplicateKeyWithoutIdIndex(rows: object[], field: string): number {
  const seen = new Set<unknown>();
  return rows.findIndex((row) => {
    const value = (row as Row)[field];
    const isRepeated = !("id" in row) && seen.has(value);
    seen.add(value);
    return isRepeated;
  });
}

/** Names of the fields that hold something: figures that can be pressed. */
export const getEmptyValueKeys = (row: object, fields: string[]): string[] =>
  fields.filter((field) => (row as Row)[field]);

export function getIntentionTxt(intention: Code | null | undefined): string {
  if (!intention) return "-";
  const grade = intentionOptions.find((option) => option.codeValue === Number(intention));
  return grade?.codeName ?? " -";
}

export function getRandomColor(): string {
  const color = Math.floor(Math.random() * 0xffffff);
  return `#${color.toString(16).padStart(6, "0")}`;
}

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

/** A long figure is written smaller. */
export const setCountFontSize = (value: unknown, shortLength = 5, big = 24, small = 20) => ({
  fontSize: String(value).length <= shortLength ? big : small,
});

/** As "01:05". */
export const secondsToMMSS = (seconds: number): string =>
  durationUtils.millisecondsToMS(seconds * 1000);

export const sleep = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds));
