export interface TextBlock {
  type: "text" | "table";
  content: string;
}

const isTableLine = (line: string): boolean =>
  line.split("|").filter((cell) => cell.trim()).length >= 2 || /---|:-/.test(line);

/** A row with one filled cell, such as a total's, counts only where a table stands before it. */
const isFurtherRow = (line: string): boolean => /^\s*\|.*\|\s*$/.test(line);

/** Cuts an answer into its tables and the texts between them. A rule, "---", counts as a table. */
export function separateTableContent(text: string): TextBlock[] {
  const runs: { type: TextBlock["type"]; lines: string[] }[] = [];
  for (const line of text.split("\n")) {
    const last = runs.at(-1);
    const isInTable = isTableLine(line) || (last?.type === "table" && isFurtherRow(line));
    const type = isInTable ? "table" : "text";
    if (last?.type === type) last.lines.push(line);
    else runs.push({ type, lines: [line] });
  }
  return runs
    .map(({ type, lines }) => ({ type, content: lines.join("\n").trim() }))
    .filter(({ content }) => content !== "");
}

const SCROLLING_COLUMN = 120;

export interface TableInfo {
  maxColumns: number;
  needsScroll: boolean;
  tableWidth: number | "100%";
  /** Without it the columns share the table's width. */
  columnWidth: number | undefined;
}

export function calculateTableInfo(table: string, isFullScreen = false): TableInfo {
  const maxColumns = table
    .split("\n")
    .filter((line) => line.includes("|"))
    .map((line) => line.trim().replace(/^\|/, "").replace(/\|$/, "").split("|").length)
    .reduce((most, columns) => Math.max(most, columns), 0);
  const needsScroll = maxColumns > (isFullScreen ? 6 : 4);
  return {
    maxColumns,
    needsScroll,
    tableWidth: needsScroll ? maxColumns * SCROLLING_COLUMN : "100%",
    columnWidth: needsScroll ? SCROLLING_COLUMN : undefined,
  };
}

/** In full screen the columns share the panel if they fit. Text without columns gets one. */
export function fullScreenSizes(table: string, panelWidth: number) {
  const info = calculateTableInfo(table, true);
  const columns = Math.max(1, info.maxColumns);
  const columnWidth = info.columnWidth ?? Math.floor(panelWidth / columns);
  return { columnWidth, tableWidth: columns * columnWidth };
}
