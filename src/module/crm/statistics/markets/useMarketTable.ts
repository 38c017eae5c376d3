import { useState } from "react";
import type { TableProps } from "@/component/table/Table";
import type { Columns } from "@/component/table/types";
import type { MarketRow, MarketStateListStore } from "./MarketStateListStore";
import { getTableHeader, onNavToStallList, ownColumns } from "./marketColumns";

/**
 * Connects a table to the store; call it in an observer. The column list stays the same object, so
 * that the table keeps its sort.
 */
export function useMarketTable(
  store: MarketStateListStore,
  shared?: Columns,
): TableProps<MarketRow> {
  const [columns] = useState(() => ownColumns(shared));
  getTableHeader(store.allData, columns);
  return {
    headerData: columns,
    dataSource: store.dataSource,
    refreshState: store.refreshState,
    onHeaderRefresh: () => store.handleHeaderRefresh(),
    onFooterRefresh: () => store.handleFooterRefresh(),
    onSort: (field, direction) => store.setSorting(field, direction),
    onPressBodyItem: onNavToStallList,
  };
}
