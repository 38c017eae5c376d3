/*
 * Draws a parsed table as rows of bordered cells. `MarkdownTable` settles one column width for the
 * whole table and hands it to each `Row`, which leaves the content of its cells to `MarkdownText`.
 * The result goes to the caller's `tableFrame` if there is one, otherwise into a plain frame that
 * may scroll.
 */
import { useContext } from "react";
import { StyleSheet, View } from "react-native";
import { ScrollView } from "../ScrollView";
import { theme } from "../theme";
import { LookContext } from "./look";
import { MarkdownText } from "./MarkdownText";
import type { MarkdownNode } from "./markdownBlocks";

const FITTING_COLUMNS = 4;
/** On a phone the last column in view is cut, which shows that there is more. */
const SCROLLING_COLUMN_WIDTH = 104;

export function MarkdownTable({ node }: { node: MarkdownNode }) {
  const { tableFrame, columnWidth } = useContext(LookContext);
  // A table's children are its head and body sections, so flattening puts the header row first.
  // Places count within a section: the header and the first body row both have 0, hence the
  // separate key "head" below.
  const rows = node.children.flatMap((section) => section.children);
  const [head] = rows;
  // Without `tableFrame`, five columns scroll at 104 each, 520 in all, unless `columnWidth` is
  // set. Four columns leave `width` undefined and share the space.
  const scrolls = !tableFrame && (head?.children.length ?? 0) > FITTING_COLUMNS;
  const width = columnWidth ?? (scrolls ? SCROLLING_COLUMN_WIDTH : undefined);

  const table = (
    <View role="table" style={[styles.table, width !== undefined && styles.ownWidth]}>
      {rows.map((row) => (
        <Row
          key={row === head ? "head" : row.place}
          cells={row.children}
          isHead={row === head}
          width={width}
        />
      ))}
    </View>
  );
  if (tableFrame) return tableFrame(table);
  return (
    <View style={styles.frame}>
      {scrolls ? <ScrollView horizontal>{table}</ScrollView> : table}
    </View>
  );
}

interface RowProps {
  cells: MarkdownNode[];
  isHead: boolean;
  width: number | undefined;
}

/**
 * Each row lays out its cells on its own; equal shares or one common width keep the columns
 * aligned.
 */
const Row = ({ cells, isHead, width }: RowProps) => (
  <View role="row" style={[styles.row, isHead && styles.head]}>
    {cells.map((cell) => (
      <View
        key={cell.place}
        role={isHead ? "columnheader" : "cell"}
        style={[styles.cell, width === undefined ? styles.share : { width }]}
      >
        <MarkdownText nodes={cell.children} style={[styles.text, isHead && styles.headText]} />
      </View>
    ))}
  </View>
);

const GRID = "#D5D9E0";

/**
 * The table draws the top and left lines, each cell its right and lower ones, so no line is
 * doubled.
 */
const styles = StyleSheet.create({
  frame: { marginVertical: theme.space.xs },
  table: {
    borderTopWidth: 0.5,
    borderLeftWidth: 0.5,
    borderColor: GRID,
    backgroundColor: theme.color.surface,
  },
  ownWidth: { alignSelf: "flex-start" },
  row: { flexDirection: "row" },
  head: { backgroundColor: theme.color.page },
  cell: {
    justifyContent: "center",
    padding: 6,
    borderRightWidth: 0.5,
    borderBottomWidth: 0.5,
    borderColor: GRID,
  },
  share: { flex: 1 },
  text: { fontSize: theme.font.subhead, textAlign: "center" },
  headText: { fontWeight: "700" },
});
