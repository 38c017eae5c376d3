import type { Columns, TableColumn } from "@/component/table/types";
import { NavigationService } from "@/core/navigation/NavigationService";
import { totalOf } from "@/core/numbers/figure";
import { marketStateTableHeader } from "../columns";
import type { MarketRow } from "./MarketStateListStore";

type Count = Exclude<keyof MarketRow, "marketName" | "cityName">;

/** The fields whose sums stand under a column's label. */
const TOTALS: Partial<Record<string, Count[]>> = {
  stallNum: ["stallNum"],
  newPotentialNum: ["newPotentialNum", "totalPotentialNum"],
  newFormalNum: ["newFormalNum", "totalFormalNum"],
  competitorReplaceNum: ["competitorReplaceNum", "totalCompetitorReplaceNum"],
  competitorNum: ["competitorNum", "totalCompetitorNum"],
};

/** A copy that `getTableHeader` may write into. Make one for each table, and keep it. */
export const ownColumns = (shared: Columns = marketStateTableHeader): TableColumn[] =>
  shared.map((column) => ({ ...column }));

/**
 * Writes the totals into the list and returns the same list: with a new one the table would reset
 * its sort, while the store kept it.
 */
export function getTableHeader(rows: readonly MarketRow[], columns = ownColumns()): TableColumn[] {
  for (const column of columns) {
    const fields = TOTALS[column.key];
    if (fields) column.value = fields.map((field) => totalOf(rows, field)).join("/");
  }
  return columns;
}

export const onNavToStallList = (row: MarketRow): void =>
  NavigationService.navigate("StallListScreen", { data: row });
