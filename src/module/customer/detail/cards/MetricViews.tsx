import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { Metric } from "./figures";

type Props = { metrics: readonly Metric[] };

/** The type gets smaller where the longest figure would leave its column: none is ever cut. */
function figureSize(metrics: Props["metrics"]): number {
  const longest = Math.max(...metrics.map(({ value }) => value.length));
  return Math.min(20, Math.floor(148 / longest));
}

const Figure = ({ metric, size }: { metric: Metric; size: number }) => (
  <Text style={[styles.value, { fontSize: size }]}>
    {metric.value}
    <Text style={styles.unit}>{` ${metric.unit}`}</Text>
  </Text>
);

/** Equal columns, each with its label under the figure. */
export const MetricBand = ({ metrics }: Props) => (
  <View style={styles.band}>
    {metrics.map((metric, place) => (
      <View key={metric.label} style={[styles.column, place > 0 && styles.divided]}>
        <Figure metric={metric} size={figureSize(metrics)} />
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
        <Figure metric={metric} size={22} />
      </View>
    ))}
  </View>
);

const { color, font, space } = theme;

const styles = StyleSheet.create({
  band: { flexDirection: "row", paddingVertical: space.l },
  column: { flex: 1, alignItems: "center", gap: 2 },
  divided: { borderLeftWidth: StyleSheet.hairlineWidth, borderLeftColor: color.line },
  cells: { flexDirection: "row", flexWrap: "wrap", rowGap: space.m },
  cell: { width: "50%", gap: 2 },
  value: { lineHeight: 28, fontWeight: "700", color: color.text },
  unit: { fontSize: 11, fontWeight: "400", color: color.textSecondary },
  label: { fontSize: font.caption, color: color.textSecondary },
});
