import { StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { getTrendValue } from "@/core/look/figures";
import { asFigure, type Figure } from "@/core/numbers/figure";
import type { Columns, TableRow } from "./table/types";

/** The small line under a table's value: "12/30%", or the rate alone when `value` is "". */
export function renderRateInfo(value: Figure, rate: Figure, upColor?: string, downColor?: string) {
  return (
    <Text style={styles.line}>
      <Text style={getTrendValue(value, upColor, downColor).trendStyle}>{value}</Text>
      {value !== "" && "/"}
      {rate === "" ? "/" : rate}
    </Text>
  );
}

/** A new list in which the columns that `rates` names show that field of the row under their value. */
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
  line: { fontSize: 10, color: colors.fontGray, textAlign: "center" },
});
