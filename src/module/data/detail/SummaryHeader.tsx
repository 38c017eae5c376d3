/*
 * Draws the top of a metric's detail: the day, the figure, the time it was made, the definition,
 * the formula and the heading over the friends. It keeps no state; the figures come in as props
 * and the explaining texts from the explanation module. It can be drawn before the first answer,
 * since a missing value or date shows as a dash and the formula as a waiting text.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { MetricSummary, MetricType } from "@/session/api/bff/metrics";
import { NO_VALUE } from "../metrics";
import { buildFormula, formatGeneratedTime, getMetricDefinition } from "./explanation";

interface SummaryHeaderProps {
  metricType: MetricType;
  summary: MetricSummary | null;
  /**
   * Null or empty, it shows as the dash.
   */
  statDate: string | null;
  generatedAt: string | null;
  total: number;
}

/** The value of the day, what it means and how it was worked out. */
export function SummaryHeader({ metricType, summary, ...props }: SummaryHeaderProps) {
  // Null before the summary has come, and also when the summary has no value. A value of 0 stays
  // 0, because ?? only replaces null and undefined. The unit is left out beside a dash.
  const value = summary?.displayValue ?? null;
  // The space at the end of the second label is needed, as JSX drops the line break between label
  // and date.
  const dateLabel = metricType === "TOTAL_FRIENDS" ? "截至" : "统计日期 ";
  return (
    <View style={styles.header}>
      <Text style={styles.hint}>
        {dateLabel}
        {props.statDate || NO_VALUE}
      </Text>
      <FigureText
        text={value ?? NO_VALUE}
        unit={value === null ? "" : ` ${summary?.unit}`}
        style={styles.value}
        unitStyle={styles.unit}
      />
      <Text style={styles.hint}>数据更新于 {formatGeneratedTime(props.generatedAt)}</Text>

      <Text role="heading" style={styles.title}>
        口径说明
      </Text>
      <Text style={styles.definition}>{getMetricDefinition(metricType)}</Text>
      <Text role="heading" style={styles.title}>
        汇总公式
      </Text>
      <Text style={styles.formula}>{buildFormula(metricType, summary)}</Text>
      <Text role="heading" style={styles.title}>
        好友贡献（共 {props.total} 人）
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { paddingHorizontal: theme.space.l, paddingTop: theme.space.xl },
  hint: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.textSecondary },
  value: {
    marginTop: theme.space.xs,
    fontSize: 36,
    lineHeight: 44,
    fontWeight: "700",
    color: theme.color.text,
  },
  unit: { fontSize: theme.font.body, fontWeight: "400", color: theme.color.textSecondary },
  title: {
    marginTop: theme.space.xl,
    marginBottom: theme.space.s,
    fontSize: theme.font.base,
    fontWeight: "700",
    color: theme.color.text,
  },
  definition: { fontSize: theme.font.body, lineHeight: 22, color: theme.color.textSecondary },
  formula: {
    padding: theme.space.m,
    borderRadius: theme.radius.m,
    fontSize: theme.font.body,
    lineHeight: 22,
    color: theme.color.text,
    backgroundColor: theme.color.inset,
  },
});
