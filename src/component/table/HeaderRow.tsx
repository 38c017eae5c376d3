/*
 * Draws a table's heading row and hands presses back to the table, keeping no state of its own.
 * For each column the row works out a width, a total and a sort direction and passes them to the
 * cell; a press on a sortable caption calls `onSort`, and the new order comes back as the `sort`
 * prop. The total is computed inside the column's own `Observer`, so a changed observable read
 * there re-renders just that column. `HeaderCell` is no observer itself: a value that must stay
 * live has to be read inside that `Observer` and passed down.
 */
import { Observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View, type ViewStyle } from "react-native";
import type { SortDirection } from "@/core/list/sortValue";
import { colors } from "@/core/look/colors";
import { SortIcon } from "../Icon";
import { FigureText, FigureWidth } from "../label/FigureText";
import { reach } from "../reach";
import { Text } from "../Text";
import { headerTotal } from "./cells";
import { cellWidth, look, textWidth } from "./look";
import { Cells } from "./Sideways";
import { directionOf, type Sort } from "./sort";
import type { Columns, TableColumn } from "./types";

interface HeaderRowProps {
  columns: Columns;
  /**
   * Matched to `columns` by position. Undefined means that the width isn't known yet, and the cell
   * then takes a flexible share. A width of 80 leaves 72 for the figure.
   */
  widths: readonly (number | undefined)[];
  pinned: number;
  height: number;
  sort: Sort;
  sumInfo: object | undefined;
  /** There are no rows because they couldn't be loaded, so the totals are unknown. */
  isUnknown: boolean;
  /**
   * Receives the column alone; the table derives the next direction from it and the current sort.
   */
  onSort: (column: TableColumn) => void;
}

/** Re-renders with the table: totals can change while the column list stays the same. */
export function HeaderRow({ columns, widths, pinned, height, sort, ...props }: HeaderRowProps) {
  return (
    <View role="row" style={[look.row, styles.header, { minHeight: height }]}>
      <Cells pinned={pinned} background={colors.bgF7}>
        {columns.map((column, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two columns can show the same field
          <Observer key={at}>
            {() => (
              <FigureWidth value={textWidth(widths[at])}>
                <HeaderCell
                  column={column}
                  width={cellWidth(widths[at], pinned)}
                  total={headerTotal(column, props.sumInfo, props.isUnknown)}
                  direction={column.sort ? directionOf(column, sort) : undefined}
                  onSort={props.onSort}
                />
              </FigureWidth>
            )}
          </Observer>
        ))}
      </Cells>
    </View>
  );
}

interface HeaderCellProps {
  column: TableColumn;
  width: ViewStyle;
  /**
   * Undefined leaves the line out, while an empty string is still a total and keeps its line.
   */
  total: string | undefined;
  direction: SortDirection | undefined;
  onSort: HeaderRowProps["onSort"];
}

/** The browser has an attribute for the sort order; the phone's screen reader needs words. */
const ORDER = {
  asc: { attribute: { "aria-sort": "ascending" }, words: "升序" },
  desc: { attribute: { "aria-sort": "descending" }, words: "降序" },
};

function HeaderCell({ column, width, total, direction, onSort }: HeaderCellProps) {
  const { label, subTitle, sort, onPress } = column;
  // Without a direction, spreading the undefined `attribute` sets no `aria-sort`, and a sortable
  // column is read out as 未排序.
  const order = direction && ORDER[direction];
  // The total is a button of its own only if there is both a total and an `onPress`. It then moves
  // below the caption together with `extra`, outside the sort button, because nested buttons would
  // compete for the press; the sort button's label leaves it out too.
  const hasTotalButton = total !== undefined && onPress !== undefined;
  const extra = column.renderHeaderExtra?.();
  const content = (
    <>
      <View style={look.beside}>
        <View style={column.subAlign === "column" ? styles.captionColumn : styles.captionRow}>
          <Text style={[look.text, styles.label]}>{label}</Text>
          {!!subTitle && <Text style={look.small}>{subTitle}</Text>}
        </View>
        {sort && <SortIcon direction={direction} color={colors.taskActive} />}
      </View>
      {!hasTotalButton && total !== undefined && <Total text={total} />}
      {!hasTotalButton && extra}
    </>
  );
  // The sort button's label joins only the parts that exist: 商机 with the total 4/6, ascending,
  // reads "商机 4/6 升序". A total of "0" is a non-empty string, so the filter keeps it.
  return (
    <View
      role="columnheader"
      {...order?.attribute}
      style={[styles.cell, width, { backgroundColor: column.bgColor }]}
    >
      {sort ? (
        <Pressable
          role="button"
          aria-label={[label, subTitle, !hasTotalButton && total, order?.words ?? "未排序"]
            .filter(Boolean)
            .join(" ")}
          style={({ pressed }) => [look.content, pressed && look.pressed]}
          onPress={() => onSort(column)}
        >
          {content}
        </Pressable>
      ) : (
        <View style={look.content}>{content}</View>
      )}
      {hasTotalButton && (
        <View style={look.content}>
          <Pressable
            role="button"
            aria-label={`${label ?? ""}合计 ${total}`}
            style={({ pressed }) => [styles.totalButton, pressed && look.pressed]}
            onPress={() => onPress(column)}
          >
            <Total text={total} color={colors.taskActive} />
          </Pressable>
          {extra}
        </View>
      )}
    </View>
  );
}

const Total = ({ text, color = colors.fontBase }: { text: string; color?: string }) => (
  <FigureText text={text} style={[look.text, styles.total, { color }]} />
);

const styles = StyleSheet.create({
  header: { backgroundColor: colors.bgF7 },
  cell: { paddingVertical: 4 },
  captionColumn: { flexShrink: 1, alignItems: "center" },
  captionRow: {
    flexShrink: 1,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "center",
  },
  label: { color: colors.fontLabel },
  total: { minHeight: 17, lineHeight: 17, fontWeight: "700" },
  totalButton: { alignSelf: "stretch", ...reach(6) },
});
