import { StyleSheet } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import type { Columns, TableRow } from "@/component/table/types";
import { colors } from "@/core/look/colors";
import { getTrendValue } from "@/core/look/figures";
import { asFigure, type Figure } from "@/core/numbers/figure";

/** The small line under a table's value: "12/30%", or the rate alone when `value` is "". */
export function renderRateInfo(value: Figure, rate: Figure, upColor?: string, downColor?: string) {
  const { trendStyle } = getTrendValue(value, upColor, downColor);
  return (
    <FigureText
      text={value}
      unit={`${value === "" ? "" : "/"}${rate === "" ? "/" : rate}`}
      style={[styles.line, trendStyle]}
      unitStyle={styles.rate}
    />
  );
}

/** Copies the list; columns with an entry in `rates` also show that field of the row as a rate. */
export const withRates = (columns: Columns, rates: Partial<Record<string, string>>): Columns =>
  columns.map((column) => {
    const field = rates[column.key];
    if (!field) return column;
    return {
      ...column,
      renderCellExtra: (row: TableRow) => renderRateInfo("", asFigure(row[field]) ?? ""),
    };
  });

const styles = StyleSheet.create({
  line: { fontSize: 10, textAlign: "center" },
  rate: { color: colors.fontGray },
});
