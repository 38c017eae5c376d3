/*
 * Lays out figures over their labels in columns of equal width. The cell definitions say what goes
 * where, and cellValue turns each one into text, also while the figures are undefined, so the grid
 * keeps its shape during loading.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { type CellRows, cellValue } from "./cells";

interface CellGridProps<Figures> {
  rows: CellRows<Figures>;
  /** None while their answer hasn't come. */
  figures: Figures | undefined;
  small?: boolean;
}

/** Values over their labels. A shorter row leaves its last columns empty. */
export function CellGrid<Figures>({ rows, figures, small }: CellGridProps<Figures>) {
  // The first row sets the width for all rows: four cells give 25% each. It has to be the longest,
  // or another row would need more than 100%. The 1 keeps the width a number when there are no
  // rows.
  const width = `${100 / (rows[0]?.length ?? 1)}%` as const;
  return rows.map((cells) => (
    <View key={cells[0]?.label} style={styles.row}>
      {cells.map((cell) => {
        // Used for both the shown text and the spoken label, so the two agree.
        const value = cellValue(cell, figures);
        return (
          <View
            key={cell.label}
            accessible
            role="group"
            aria-label={`${cell.label} ${value}`}
            style={[styles.cell, { width }]}
          >
            <FigureText
              text={value}
              style={[styles.value, small && styles.small, cell.highlighted && styles.blue]}
            />
            <Text style={styles.label}>{cell.label}</Text>
          </View>
        );
      })}
    </View>
  ));
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", paddingVertical: theme.space.s },
  cell: { alignItems: "center", paddingHorizontal: 2 },
  value: {
    fontSize: 20,
    lineHeight: 28,
    fontWeight: "700",
    color: colors.fontBase,
    textAlign: "center",
  },
  small: { fontSize: theme.font.base, lineHeight: 22 },
  blue: { color: colors.clientBlue },
  label: { fontSize: theme.font.caption, lineHeight: 18, color: theme.color.textSecondary },
});
