/*
 * Lays out the same metrics in two ways: as one row of equal columns, or as cells that wrap after
 * every second one. Both give the figure and its unit to FigureText, with a space before the unit,
 * and use the label as key, so labels must differ within a list.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { Metric } from "./figures";

type Props = { metrics: readonly Metric[] };

/** Equal columns, each with its label under the figure. */
export const MetricBand = ({ metrics }: Props) => (
  <View style={styles.band}>
    {metrics.map((metric, place) => (
      <View key={metric.label} style={[styles.column, place > 0 && styles.divided]}>
        <FigureText
          text={metric.value}
          unit={` ${metric.unit}`}
          style={[styles.value, styles.centred]}
          unitStyle={styles.unit}
        />
        <Text style={styles.label}>{metric.label}</Text>
      </View>
    ))}
  </View>
);

/** Two to a row, each with its label above the figure. */
export const MetricCells = ({ metrics }: Props) => (
  <View style={styles.cells}>
    {metrics.map((metric) => (
      <View key={metric.label} style={styles.cell}>
        <Text style={styles.label}>{metric.label}</Text>
        <FigureText
          text={metric.value}
          unit={` ${metric.unit}`}
          style={[styles.value, styles.large]}
          unitStyle={styles.unit}
        />
      </View>
    ))}
  </View>
);

const { color, font, space } = theme;

/**
 * The dividing line is on the left of every column but the first, so three metrics have two lines.
 * Two cells of 50% fill a row exactly, which is why there is a rowGap but no column gap: that
 * would push the second cell down. In the cells, large comes after value and raises the size from
 * 20 to 22.
 */
const styles = StyleSheet.create({
  band: { flexDirection: "row", paddingVertical: space.l },
  column: { flex: 1, alignItems: "center", gap: 2, paddingHorizontal: space.xs },
  divided: { borderLeftWidth: StyleSheet.hairlineWidth, borderLeftColor: color.line },
  cells: { flexDirection: "row", flexWrap: "wrap", rowGap: space.m },
  cell: { width: "50%", gap: 2 },
  value: { fontSize: 20, lineHeight: 28, fontWeight: "700", color: color.text },
  centred: { textAlign: "center" },
  large: { fontSize: 22 },
  unit: { fontSize: 11, fontWeight: "400", color: color.textSecondary },
  label: { fontSize: font.caption, color: color.textSecondary },
});
