/*
 * Checks what a bundle holds for each type of block, and derives the types of the displays from
 * those same checks. Small checks for texts, lists and numbers are combined into one record check
 * per block type. For comparisons, charts and tables a further check compares the lengths of rows
 * or series with the columns or labels, so that code drawing them can index one by the other.
 */
import {
  anything,
  type Check,
  type Checked,
  list,
  map,
  nullable,
  oneOf,
  optional,
  record,
  required,
  rule,
  where,
} from "@/core/reading/answer";
import { absentOr } from "../protocol";

export const REPORT_BLOCK_TYPES = [
  "section",
  "grid",
  "hero",
  "metric",
  "ranking",
  "progress",
  "comparison",
  "chart",
  "table",
  "narrative",
  "notice",
  "source_footer",
] as const;

export type BlockType = (typeof REPORT_BLOCK_TYPES)[number];

const LONGEST_LIST = 2000;

const isText = (value: unknown): value is string =>
  typeof value === "string" && value.length <= 50000;

export const text = rule(isText);

/** Checked in place: a table can have 200,000 cells. */
export const texts = (most = LONGEST_LIST) =>
  rule((value): value is string[] => {
    return Array.isArray(value) && value.length <= most && value.every(isText);
  });

/**
 * The limit is inclusive: by default 2000 items pass and 2001 do not.
 */
export const listOf = <T>(check: Check<T>, most = LONGEST_LIST) =>
  where(list(check), (items) => items.length <= most);

/**
 * Takes "12.50", "-3" and "1e3", but not "+1", "01", ".5" or "1.".
 */
const DECIMAL = /^-?(0|[1-9]\d*)(\.\d+)?([eE][+-]?\d+)?$/;

export function chartNumber(value: unknown): number | undefined {
  // A text that is no decimal stays a text here and fails the `typeof` test below. "1e400" does
  // match but becomes Infinity, which the test for finite numbers refuses.
  const number = typeof value === "string" && DECIMAL.test(value) ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : undefined;
}

const figure = required(chartNumber);
const title = optional(text);

const column = record({ label: text, field_id: text, header_rows: absentOr(texts(10)) });
export type Column = Checked<typeof column>;

/**
 * Shared by comparisons and tables. At least one column is required, while `truncated` accepts any
 * value and keeps only whether it is truthy.
 */
const tableHead = {
  title,
  columns: where(listOf(column, 100), (columns) => columns.length > 0),
  truncated: map(anything, Boolean),
};

const metric = record({
  title,
  value: text,
  trend: oneOf(["none", "up", "down", "flat"]),
  caption: optional(text),
  compare: optional(text),
});

/**
 * A null is a gap in the series. `values` has no limit of its own; the check of the chart ties its
 * length to `x_labels`, of which there are at most 200.
 */
const series = record({ name: text, values: list(nullable(figure)), labels: texts() });

/** What a block of each type shows. */
export const DISPLAYS = {
  section: record({ title }),
  grid: record({ title }),
  hero: metric,
  metric,
  ranking: record({
    title,
    rows: listOf(record({ rank: text, label: text, value: text, ratio: figure })),
  }),
  progress: record({
    title,
    rows: listOf(record({ label: text, actual: text, target: text, percent: text, ratio: figure })),
  }),
  comparison: where(
    record({ ...tableHead, rows: listOf(record({ label: text, values: texts() })) }),
    ({ columns, rows }) => rows.every(({ values }) => values.length === columns.length),
  ),
  chart: where(
    record({
      title,
      chart_type: oneOf(["bar", "line"]),
      x_labels: texts(200),
      series: listOf(series, 20),
    }),
    ({ x_labels: { length }, series: all }) =>
      all.every(({ values, labels }) => values.length === length && labels.length === length),
  ),
  table: where(record({ ...tableHead, rows: listOf(texts()) }), ({ columns, rows }) =>
    rows.every((row) => row.length === columns.length),
  ),
  narrative: record({ title, paragraphs: texts() }),
  notice: record({ title, text, level: oneOf(["info", "warning"]) }),
  source_footer: record({ title, lines: texts() }),
} satisfies Record<BlockType, Check<object>>;

export type Display<Type extends BlockType> = Checked<(typeof DISPLAYS)[Type]>;
