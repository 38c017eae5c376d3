/*
 * Lays a total and its label over the middle of a ring chart. The slices go to the chart as they
 * come, while the total is worked out here from the same list, so the two agree. If the values are
 * unknown, only the total says so.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { setCountFontSize } from "@/core/look/figures";
import { NO_FIGURE } from "@/core/numbers/figure";
import { stringUtils } from "@/core/text/stringUtils";
import { EchartsView } from "../statistics/chart/EchartsView";
import { ringTotal, type Slice } from "../statistics/chart/ring";
import { ringOption } from "./insightRing";

interface InsightRingChartProps {
  dataList?: readonly Slice[];
  totalLabel?: string;
  /** Stands before each value and before the total. */
  valueSymbol?: string;
  /** The values couldn't be loaded. */
  isUnknown?: boolean;
}

/** A few named values as a ring, with their total in its middle. */
export function InsightRingChart({
  dataList = [],
  totalLabel = "总业绩",
  valueSymbol = "",
  isUnknown,
}: InsightRingChartProps) {
  // A negative slice adds nothing to the total: 3, 1, -2 and 0 give 4.
  const sum = stringUtils.roundFun(ringTotal(dataList));
  // The symbol is left out when there is no figure to put it before.
  const total = isUnknown ? NO_FIGURE : `${valueSymbol}${sum}`;
  return (
    <View>
      <EchartsView
        option={ringOption(dataList, valueSymbol)}
        label={`${totalLabel}的构成`}
        style={styles.chart}
      />
      <View style={styles.middle}>
        <FigureText text={total} style={[styles.total, setCountFontSize(sum, 7, 16, 12)]} />
        <Text style={styles.label}>{totalLabel}</Text>
      </View>
    </View>
  );
}

/** How much room the ring leaves. */
const HOLE = 70;

/**
 * The middle layer covers the whole chart, so it must let touches through, or the ring below would
 * get none.
 */
const styles = StyleSheet.create({
  chart: { height: 180 },
  middle: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    pointerEvents: "none",
  },
  total: {
    width: HOLE,
    alignSelf: "center",
    fontWeight: "700",
    color: theme.color.text,
    textAlign: "center",
  },
  label: { fontSize: 10, color: theme.color.textSecondary },
});
