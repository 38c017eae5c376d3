/*
 * Draws the performance board and owns the store that loads it. The effect asks for the board when
 * it mounts and again whenever the person or the refresh signal changes, and the period tabs ask
 * through choosePeriod. Each answer replaces the store's board, which the observer reads, so the
 * figures are drawn again. Fields that haven't arrived show a placeholder instead of a number.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { dateUtils } from "@/core/date/dateUtils";
import { colors } from "@/core/look/colors";
import { NO_FIGURE } from "@/core/numbers/figure";
import type { Id } from "@/core/reading/answer";
import { DateTabs } from "../period/DateTabs";
import { DateType } from "../period/dateRange";
import { type BoardNeeds, BoardStore } from "./BoardStore";
import { type Board, rateText } from "./cardData";

interface PerformanceBoardProps {
  /** Absent for the home board, which has periods instead of a person's name. */
  mode?: "staff" | "personal";
  /**
   * This alone decides which request is sent: with an id the person's figures, without one the
   * home board's. `mode` only picks the heading, so a caller who sets it should give the id too.
   */
  staffId?: Id;
  /** Each change reloads the board. */
  refreshing?: unknown;
  style?: StyleProp<ViewStyle>;
  /** Called instead of the requests to the server, by tests and the gallery. */
  needs?: BoardNeeds;
}

/**
 * BoardStore starts on ThisMonth, the second of these.
 */
const PERIODS = [DateType.Today, DateType.ThisMonth];
/**
 * Each name leads to two fields of the board: "proPerf" gives the amount in proPerf and the rate
 * in proPerfCompleteRate. `as const` keeps the names as literal types, without which the composed
 * key wouldn't type-check.
 */
const AMOUNTS = [
  ["发生", "proPerf"],
  ["回款", "payPerf"],
  ["竞赛", "competePerf"],
] as const;

/** The month's target, and how far the three kinds of performance have come. Loads its own data. */
export const PerformanceBoard = observer(function PerformanceBoard({
  mode,
  staffId,
  refreshing,
  style,
  needs,
}: PerformanceBoardProps) {
  // If `needs` is absent, the store's default parameter supplies the server's requests. The effect
  // below puts `void` before the load because React takes whatever an effect returns for its
  // cleanup function, and a promise isn't one.
  const store = useOwned(() => new BoardStore(needs));
  // biome-ignore lint/correctness/useExhaustiveDependencies: `refreshing` is a signal
  useEffect(() => void store.load(staffId), [store, staffId, refreshing]);

  // Has to be read during the render, since that is how the observer learns to draw again when the
  // board is replaced.
  const { board } = store;
  return (
    <CardBox style={style}>
      {mode ? (
        <Person board={board} isDetailed={mode === "personal"} />
      ) : (
        <CardTitle title="业绩">
          <DateTabs dateTypes={PERIODS} onChange={({ type }) => store.choosePeriod(type)} />
        </CardTitle>
      )}
      <View accessible style={styles.target}>
        <Text style={styles.label}>本月目标</Text>
        <FigureText text={board.monthTarget ?? NO_FIGURE} style={styles.targetAmount} />
      </View>
      <View role="list" style={styles.amounts}>
        {AMOUNTS.map(([label, field]) => (
          <View key={field} role="listitem" accessible style={styles.line}>
            <Text style={styles.label}>{label}</Text>
            <FigureText text={rateText(board[`${field}CompleteRate`])} style={styles.rate} />
            <FigureText text={board[field] ?? NO_FIGURE} style={styles.amount} />
          </View>
        ))}
      </View>
    </CardBox>
  );
});

/**
 * An empty name gives the placeholder just as a missing one does, because of `||`. The rank uses
 * `??`, so only a missing rank is replaced. Department and entry date are shown in the detailed
 * form only.
 */
function Person({ board, isDetailed }: { board: Board; isDetailed: boolean }) {
  return (
    <>
      <CardTitle title={board.staffName || NO_FIGURE}>
        <Text style={styles.note}>
          本月部门排名第<Text style={styles.rank}>{board.depRank ?? NO_FIGURE}</Text>
        </Text>
      </CardTitle>
      {isDetailed && (
        <View style={styles.details}>
          <Text style={[styles.note, styles.department]}>{board.depName}</Text>
          <Text style={styles.note}>
            入职时间：{dateUtils.formatDataWith(board.enterDate) || NO_FIGURE}
          </Text>
        </View>
      )}
    </>
  );
}

const { color, font, space } = theme;

/**
 * In a line the amount gets twice the share of the rate (flex 2 to 1), which keeps both columns
 * aligned across the three lines. The department may shrink below its text's width, leaving room
 * for the entry date.
 */
const styles = StyleSheet.create({
  note: { fontSize: font.caption, color: color.textHint },
  rank: { fontSize: font.base, fontWeight: "700", color: colors.taskActive },
  details: { marginBottom: space.s, flexDirection: "row", gap: space.s },
  department: { flex: 1, minWidth: 0 },
  target: { marginBottom: space.s, flexDirection: "row", alignItems: "baseline", gap: space.s },
  targetAmount: {
    flex: 1,
    alignSelf: "baseline",
    fontSize: 22,
    fontWeight: "700",
    color: color.text,
  },
  amounts: {
    paddingHorizontal: space.m,
    borderRadius: theme.radius.m,
    backgroundColor: color.page,
  },
  line: { height: 40, flexDirection: "row", alignItems: "center", gap: space.l },
  label: { fontSize: font.subhead, color: color.textSecondary },
  rate: {
    flex: 1,
    alignSelf: "center",
    fontSize: font.body,
    fontWeight: "700",
    color: colors.taskActive,
  },
  amount: {
    flex: 2,
    alignSelf: "center",
    fontSize: font.base,
    fontWeight: "700",
    color: color.text,
    textAlign: "right",
  },
});
