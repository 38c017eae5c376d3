import type { FlashListRef } from "@shopify/flash-list";
import { useMemo, useRef, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { RefreshState } from "@/core/list/refreshState";
import type { SortDirection } from "@/core/list/sortValue";
import type { RowPlan } from "./BodyRow";
import { columnWidths } from "./cells";
import { HeaderRow } from "./HeaderRow";
import { CELL_HEIGHT } from "./look";
import { Sideways } from "./Sideways";
import { sortAfterPress } from "./sort";
import { type BodyProps, TableBody } from "./TableBody";
import { type Line, linesOf } from "./tableState";
import type { Columns, ShownRow, TableColumn, TableRow } from "./types";
import { useTableState } from "./useTableState";

export interface TableProps<Row> extends BodyProps {
  /** A new array scrolls to the left edge and, with `resetSort`, restores the default order. */
  headerData: Columns<NoInfer<Row>>;
  /** Never mutated. New records, or a new order of them, fold every row. */
  dataSource: readonly Row[];
  resetSort?: boolean;
  onSort?(field: string, direction: SortDirection): void;
  /** Totals by column key, for the columns with `showSum`. */
  sumInfo?: object;
  /** This many columns stay at the left while the others scroll sideways. */
  fixedLeftCount?: number;
  showExpand?: boolean;
  /** Called at every unfolding. After a failure, which the caller reports, the row stays folded. */
  onFetchSubData?(row: ShownRow<Row>): Promise<readonly object[] | undefined>;
  /** A press on one of the row's `enablePressKeys`. */
  onPressBodyItem?(row: ShownRow<Row>, key: string, index: number): void;
  /** A press on a row. */
  onPressCell?(row: ShownRow<Row>): void;
  headerHeight?: number;
  tabViewStyle?: StyleProp<ViewStyle>;
}

function TableOf(props: TableProps<TableRow>) {
  const { headerData: columns, fixedLeftCount: pinned = 0, showExpand = false, inline } = props;
  const { state, toggle, sortBy } = useTableState({
    columns,
    records: props.dataSource,
    resetSort: props.resetSort ?? false,
  });
  const [width, setWidth] = useState(0);
  const list = useRef<FlashListRef<Line>>(null);
  /** Rows call the caller's handlers through this, so a new handler doesn't re-render them. */
  const newest = useRef(props);
  newest.current = props;

  const isUnknown = props.refreshState === RefreshState.Failure && props.dataSource.length === 0;
  const areRowsPressable = props.onPressCell !== undefined;
  const plan = useMemo(
    (): RowPlan => ({
      columns,
      widths: columnWidths(columns, pinned > 0, width),
      pinned,
      isNumbered: columns.some(({ key }) => key === "indexNum"),
      showExpand,
      areRowsPressable,
      pressCell: (...pressed) => newest.current.onPressBodyItem?.(...pressed),
      pressRow(line, row) {
        const { onPressCell, onFetchSubData } = newest.current;
        if (line.fold === "loading") return;
        onPressCell?.(row);
        if (!row.hasSubData || !onFetchSubData) return;
        void toggle(line, async () => (await onFetchSubData(row)) as TableRow[] | undefined);
      },
    }),
    [columns, pinned, width, showExpand, areRowsPressable, toggle],
  );
  const lines = useMemo(
    () => linesOf(state.rows, state.unfolded, showExpand),
    [state.rows, state.unfolded, showExpand],
  );

  const pressHeader = (column: TableColumn) => {
    const sort = sortAfterPress(column, state.sort);
    sortBy(sort);
    if (!props.onSort) return;
    props.onSort(sort.field, sort.direction);
    list.current?.scrollToOffset({ offset: 0, animated: false });
  };

  const table = (
    <View role="table" style={!inline && styles.filling}>
      <HeaderRow
        columns={columns}
        widths={plan.widths}
        pinned={pinned}
        height={props.headerHeight ?? CELL_HEIGHT}
        sort={state.sort}
        sumInfo={props.sumInfo}
        isUnknown={isUnknown}
        onSort={pressHeader}
      />
      <TableBody {...props} lines={lines} plan={plan} listRef={list} />
    </View>
  );

  return (
    <View style={[!inline && styles.filling, props.tabViewStyle]}>
      <View
        style={!inline && styles.filling}
        // A screen that another one covers has no width in the browser.
        onLayout={({ nativeEvent: { layout } }) => layout.width > 0 && setWidth(layout.width)}
      >
        {pinned > 0 ? (
          <Sideways
            contentWidth={plan.widths.reduce((sum: number, one = 0) => sum + one, 0)}
            width={width}
            resetOn={columns}
            fills={!inline}
          >
            {table}
          </Sideways>
        ) : (
          table
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ filling: { flex: 1 } });

/** The table of all statistics. A row is any record, optionally with the fields of `RowMarks`. */
export const Table = TableOf as <Row extends object>(
  props: TableProps<Row>,
) => ReturnType<typeof TableOf>;
