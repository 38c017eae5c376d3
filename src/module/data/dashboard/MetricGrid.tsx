import { Pressable, StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { MetricType } from "@/session/api/bff/metrics";
import type { MetricItem } from "./metricCards";

interface MetricGridProps {
  metrics: MetricItem[];
  onMetricPress?: (metricType: MetricType) => void;
}

/** Cards in rows of two; the last one keeps half the width when it stands alone. */
export function MetricGrid({ metrics, onMetricPress }: MetricGridProps) {
  return (
    <View style={styles.grid}>
      {metrics.map(({ metricType, ...metric }) => (
        <View key={metric.label} style={styles.cell}>
          <MetricCard
            {...metric}
            onPress={metricType && onMetricPress && (() => onMetricPress(metricType))}
          />
        </View>
      ))}
    </View>
  );
}

type MetricCardProps = Omit<MetricItem, "metricType"> & { onPress?: () => void };

function MetricCard({ label, value, unit, highlight, onPress }: MetricCardProps) {
  const color = highlight && styles.highlight;
  const content = (
    <>
      <View style={styles.text}>
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        <FigureText
          text={value}
          unit={unit && ` ${unit}`}
          style={[styles.value, color]}
          unitStyle={[styles.unit, color]}
        />
      </View>
      {onPress && (
        <Text aria-hidden style={styles.hint}>
          ›
        </Text>
      )}
    </>
  );
  if (!onPress) return <View style={styles.card}>{content}</View>;
  return (
    <Pressable
      role="button"
      aria-label={`${label} ${value}${unit ?? ""}`}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
      onPress={onPress}
    >
      {content}
    </Pressable>
  );
}

const GAP = theme.space.s;

const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", margin: -GAP / 2 },
  cell: { width: "50%", padding: GAP / 2 },
  card: {
    flexDirection: "row",
    alignItems: "center",
    paddingTop: theme.space.m,
    paddingBottom: theme.space.s,
    paddingHorizontal: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  pressed: { opacity: 0.65 },
  text: { flex: 1 },
  label: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.textSecondary },
  value: {
    marginTop: 2,
    minHeight: 32,
    fontSize: 24,
    lineHeight: 32,
    fontWeight: "700",
    color: theme.color.text,
  },
  unit: { fontSize: theme.font.caption, fontWeight: "400", color: theme.color.textSecondary },
  highlight: { color: theme.color.danger },
  hint: { fontSize: 20, color: theme.color.textHint },
});
