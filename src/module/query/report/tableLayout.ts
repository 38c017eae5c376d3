import type { Column, Display } from "./blocks";

export const COLUMN_WIDTH = 132;
export const CELL = { padding: 8, fontSize: 13, lineHeight: 20 };

export interface HeaderCell {
  label: string;
  /** Its first column. */
  start: number;
  span: number;
}

/** The header's levels from the top. Equal neighbours merge, but only under equal parents. */
export function tableHeaders(columns: Column[]): HeaderCell[][] {
  const paths = columns.map(({ header_rows: path, label }) => (path?.length ? path : [label]));
  const depth = Math.max(0, ...paths.map((path) => path.length));
  const parentsOf = (column: number, level: number) =>
    JSON.stringify(paths[column]?.slice(0, level));

  return Array.from({ length: depth }, (_, level) => {
    const isLast = level === depth - 1;
    const cells: HeaderCell[] = [];
    for (const [start, column] of columns.entries()) {
      const label = paths[start]?.[level] || (isLast ? column.label : "");
      const previous = cells.at(-1);
      const joins =
        !isLast &&
        previous?.label === label &&
        parentsOf(start - 1, level) === parentsOf(start, level);
      if (joins) previous.span += 1;
      else cells.push({ label, start, span: 1 });
    }
    return cells;
  });
}

export const comparisonAsTable = (display: Display<"comparison">): Display<"table"> => ({
  ...display,
  columns: [{ label: "项目", field_id: "label" }, ...display.columns],
  rows: display.rows.map(({ label, values }) => [label, ...values]),
});

/** Chinese characters are as wide as the font size, digits and Latin letters just over half. */
function linesOf(text: string, span: number): number {
  const room = (span * COLUMN_WIDTH - 2 * CELL.padding) / CELL.fontSize;
  if (text.length <= room) return 1;
  const wide = text.replace(/[ -~]/g, "").length;
  return Math.ceil((wide + (text.length - wide) * 0.55) / room);
}

const heightOf = (lines: number[]) => Math.max(1, ...lines) * CELL.lineHeight + 2 * CELL.padding;

/** Calculated from all cells, so that a row keeps its height whichever columns are rendered. */
export const rowHeight = (cells: string[]) => heightOf(cells.map((text) => linesOf(text, 1)));

export const headerHeight = (cells: HeaderCell[]) =>
  heightOf(cells.map(({ label, span }) => linesOf(label, span)));
