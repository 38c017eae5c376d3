/*
 * Adds small coloured change texts to a table column. getIncreaseFont supplies the text and colour
 * for the column's key: the header's from `changes.whole`, a cell's from the changes found by its
 * row's id.
 */
import { StyleSheet } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import type { TableColumn } from "@/component/table/types";
import { getIncreaseFont } from "@/core/look/figures";
import type { Id } from "@/core/reading/answer";
import { type Changes, isAmount } from "./comparison";

/** An amount's column with the change against last year under its caption and under each cell. */
export function withChangeTexts<Row extends object>(
  column: TableColumn<Row>,
  changes: Changes,
  idOf: (row: Row) => Id | undefined,
): TableColumn<Row> {
  const { key } = column;
  // Other columns come back as the same object, without extras.
  if (!isAmount(key)) return column;
  return {
    ...column,
    renderHeaderExtra: () => <ChangeText before="同比 " {...getIncreaseFont(changes.whole, key)} />,
    renderCellExtra: (row) => <ChangeText {...getIncreaseFont(changes.of(idOf(row)), key)} />,
  };
}

function ChangeText({
  before = "",
  text,
  color,
}: {
  before?: string;
  text?: string;
  color?: string;
}) {
  // Without a change nothing is drawn, not even the prefix.
  return text ? <FigureText text={before + text} style={[styles.change, { color }]} /> : null;
}

const styles = StyleSheet.create({ change: { fontSize: 10, textAlign: "center" } });
