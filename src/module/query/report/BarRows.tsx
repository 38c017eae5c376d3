/*
 * Draws the two report blocks whose rows end in a bar: rankings, and progress towards goals. Both
 * hand their rows to `NearView` with a function that draws one row and one that tells its height.
 * The heights are constants that follow from the styles below, so the two have to be changed
 * together.
 */
import { StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { theme } from "@/component/theme";
import { clamp } from "@/core/numbers/clamp";
import { GREEN, type } from "../look";
import { NearView } from "../scroll/NearView";
import type { Display } from "./blocks";
import { ReportText } from "./ReportText";

/**
 * A ratio outside 0 to 1 is cut off: 1.25 fills the track and goes no further, and a negative one
 * leaves it empty.
 */
const Bar = ({ ratio }: { ratio: number }) => (
  <View style={styles.track}>
    <View style={[styles.filled, { width: `${clamp(ratio, 0, 1) * 100}%` }]} />
  </View>
);

/**
 * Two paddings of 6, a text line of 22 and the bar's 5 make 39; the bar's top margin is the rest.
 * This holds while label and value share one line.
 */
const rankHeight = () => 43;
const drawRank = ({ rank, label, value, ratio }: Display<"ranking">["rows"][number]) => (
  <View style={styles.row}>
    <View style={styles.line}>
      <ReportText style={[type.body, styles.label]} text={`${rank} ${label}`} />
      <FigureText selectable style={[type.bold, styles.value]} text={value} />
    </View>
    <Bar ratio={ratio} />
  </View>
);

export const Ranking = ({ display }: { display: Display<"ranking"> }) => (
  <NearView rows={display.rows} heightOf={rankHeight} draw={drawRank} />
);

/**
 * As above, with a caption line of 20 added below the label.
 */
const goalHeight = () => 63;
const drawGoal = (row: Display<"progress">["rows"][number]) => (
  <View style={styles.row}>
    <ReportText style={type.bold} text={row.label} />
    <FigureText
      selectable
      style={type.caption}
      text={`${row.actual} / ${row.target} · ${row.percent}`}
    />
    <Bar ratio={row.ratio} />
  </View>
);

export const Progress = ({ display }: { display: Display<"progress"> }) => (
  <NearView rows={display.rows} heightOf={goalHeight} draw={drawGoal} />
);

/**
 * Label and value share a line while it has room for 120 + 90 and the gap. Width beyond that is
 * divided 3 to 2.
 */
const styles = StyleSheet.create({
  row: { paddingVertical: 6 },
  line: {
    flexDirection: "row",
    flexWrap: "wrap",
    columnGap: theme.space.s,
  },
  /** In a narrow card the value wraps to below the label. */
  label: { flexGrow: 3, flexBasis: 120 },
  value: { flexGrow: 2, flexBasis: 90, textAlign: "right" },
  track: {
    height: 5,
    marginTop: theme.space.xs,
    overflow: "hidden",
    borderRadius: 3,
    backgroundColor: "#DFE5E2",
  },
  filled: { height: 5, borderRadius: 3, backgroundColor: GREEN },
});
