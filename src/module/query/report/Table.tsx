/*
 * Renders tables, and comparisons after turning them into tables. The sideways position, given in
 * pieces, becomes a range of columns, and the header levels and rows are cut down to that range.
 * Left padding takes the place of the columns left out before it, so the remaining cells stay
 * where they belong. Heights come from full levels and rows, not from the cells drawn, and so do
 * not change while scrolling sideways.
 */
import { memo, useCallback, useMemo } from "react";
import { StyleSheet, View } from "react-native";
import { FigureText, FigureWidth } from "@/component/label/FigureText";
import { theme } from "@/component/theme";
import { PALE_GREEN, type } from "../look";
import { placed } from "../placed";
import { NearView } from "../scroll/NearView";
import { PIECE_WIDTH, Sideways } from "../scroll/Sideways";
import type { Display } from "./blocks";
import { ReportText } from "./ReportText";
import {
  CELL,
  COLUMN_WIDTH,
  comparisonAsTable,
  type HeaderCell,
  headerHeight,
  rowHeight,
  tableHeaders,
} from "./tableLayout";

export function Comparison({ display }: { display: Display<"comparison"> }) {
  // The memo hands `Table` the same display at each render, so that its memo of the headers and
  // the memo of `Columns` can hold.
  return <Table display={useMemo(() => comparisonAsTable(display), [display])} />;
}

export function Table({ display }: { display: Display<"table"> }) {
  const { columns, rows, truncated } = display;
  const levels = useMemo(() => tableHeaders(columns), [columns]);
  return (
    <>
      <Sideways width={columns.length * COLUMN_WIDTH}>
        {(first, end) => (
          <Columns
            levels={levels}
            rows={rows}
            first={Math.floor((first * PIECE_WIDTH) / COLUMN_WIDTH)}
            end={Math.ceil((end * PIECE_WIDTH) / COLUMN_WIDTH)}
          />
        )}
      </Sideways>
      {rows.length === 0 && <ReportText style={type.caption} text="暂无数据" />}
      {truncated && <ReportText style={type.caption} text="仅展示报告中已封存的部分数据" />}
    </>
  );
}

interface ColumnsProps {
  levels: HeaderCell[][];
  rows: string[][];
  first: number;
  /**
   * Exclusive and rounded up, so it can exceed the number of columns; `slice` then stops at the
   * last one.
   */
  end: number;
}

/** The table's columns from `first` up to `end`, each at its place. */
const Columns = memo(function Columns({ levels, rows, first, end }: ColumnsProps) {
  const drawLevel = useCallback(
    (level: HeaderCell[]) => {
      // A merged cell is drawn whole if any of its columns is in range. One with start 2 and span
      // 3 covers columns 2 to 4, so it passes for the range from 4 to 6: 2 < 6 and 5 > 4.
      const cells = level.filter(({ start, span }) => start < end && start + span > first);
      return <Row cells={cells} minHeight={headerHeight(level)} isHeader />;
    },
    [first, end],
  );
  const drawRow = useCallback(
    (row: string[]) => {
      // Cells get their places before the cut, so `start` is the column in the whole table and not
      // in the slice.
      const near = placed(row).slice(first, end);
      const cells = near.map(([start, label]) => ({ label, start, span: 1 }));
      return <Row cells={cells} minHeight={rowHeight(row)} />;
    },
    [first, end],
  );
  return (
    <View role="table">
      <NearView rows={levels} heightOf={headerHeight} draw={drawLevel} />
      <NearView rows={rows} heightOf={rowHeight} draw={drawRow} />
    </View>
  );
});

interface RowProps {
  /**
   * Neighbours in column order without gaps, because only the `start` of the first cell positions
   * the row.
   */
  cells: HeaderCell[];
  minHeight: number;
  isHeader?: boolean;
}

/**
 * A first cell at column 3 gives a left padding of 3 × 132 = 396. A header cell over two columns
 * is 264 wide and leaves 248 for its text after 8 of padding on each side.
 */
const Row = ({ cells, minHeight, isHeader }: RowProps) => (
  <View
    role="row"
    style={[
      styles.row,
      isHeader && styles.header,
      { minHeight, paddingLeft: (cells[0]?.start ?? 0) * COLUMN_WIDTH },
    ]}
  >
    {cells.map(({ label, start, span }) => (
      <View
        key={start}
        role={isHeader ? "columnheader" : "cell"}
        style={[styles.cell, { width: span * COLUMN_WIDTH }]}
      >
        <FigureWidth value={span * COLUMN_WIDTH - 2 * CELL.padding}>
          <FigureText
            selectable
            style={[styles.text, isHeader && styles.headerText]}
            text={label}
          />
        </FigureWidth>
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: "row", backgroundColor: theme.color.surface },
  header: { backgroundColor: PALE_GREEN },
  cell: {
    justifyContent: "center",
    // Takes the borders from the padding, so that a row has the height that was calculated.
    padding: CELL.padding,
    paddingRight: CELL.padding - 1,
    paddingBottom: CELL.padding - 1,
    borderRightWidth: 1,
    borderBottomWidth: 1,
    borderColor: "#DFE5E2",
  },
  text: { fontSize: CELL.fontSize, lineHeight: CELL.lineHeight, color: theme.color.text },
  headerText: { fontWeight: "700" },
});
