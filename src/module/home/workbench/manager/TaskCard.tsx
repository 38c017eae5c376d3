/*
 * Draws one card for a type of task: the total on the left, and a pressable line for each rule on
 * the right. Total and lines use the same helpers from taskCards, so they round and judge
 * completion alike.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { TaskRow } from "../api";
import { cardStyles } from "../cardStyles";
import { isDone, type Progress, percentDone, progressOf, type TaskGroup } from "./taskCards";

const fraction = ({ finishItemNum, itemNum }: Progress) => `${finishItemNum}/${itemNum}`;

/** The progress of the tasks of one type, in total and by rule. */
export function TaskCard({ group }: { group: TaskGroup }) {
  // The counts are summed before the percentage is taken. Rules at 3/4 and 1/6 make 4/10 and show
  // 40%, whereas the mean of 75% and 16% would be about 45%.
  const progress = progressOf(group.rows);
  return (
    <CardBox style={styles.card}>
      <View style={styles.total}>
        <CardTitle title={group.title} />
        <FigureText text={`${percentDone(progress)}%`} style={styles.percent} />
        <FigureText text={fraction(progress)} style={cardStyles.hint} />
      </View>
      <View style={styles.rules}>
        {group.rows.map((row, index) => (
          <RuleLine key={row.taskRuleId ?? `at ${index}`} row={row} />
        ))}
      </View>
    </CardBox>
  );
}

/**
 * One rule with its own percentage and fraction; a press opens the progress of that rule.
 */
function RuleLine({ row }: { row: TaskRow }) {
  const { taskRuleId } = row;
  // Compares counts, not the percentage: 199 of 200 shows 99% and is open, while 0 of 0 shows 0%
  // and is still drawn as done.
  const done = isDone(row);
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.rule, done && styles.doneRule, pressed && cardStyles.pressed]}
      onPress={() => NavigationService.navigate("TaskProgressScreen", { taskRuleId })}
    >
      <View style={[styles.dot, done && styles.doneDot]} />
      <Text style={styles.name}>{`${row.taskName} (${percentDone(row)}%)`}</Text>
      <Text style={styles.count}>{fraction(row)}</Text>
    </Pressable>
  );
}

/**
 * The "24" appended to the done colour is a hexadecimal alpha, 36 of 255 or about 14%, so that
 * colour has to be written as six hex digits. The done styles come later in their arrays and
 * override the basic ones.
 */
const styles = StyleSheet.create({
  card: { flexDirection: "row", gap: theme.space.s },
  total: { width: 84 },
  percent: { fontSize: 26, fontWeight: "bold", color: colors.taskActive },
  rules: { flex: 1, justifyContent: "center", gap: 6 },
  rule: {
    minHeight: theme.touch,
    paddingHorizontal: 10,
    flexDirection: "row",
    alignItems: "center",
    gap: 6,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  doneRule: { backgroundColor: `${colors.isDoneBg}24` },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: colors.taskActive },
  doneDot: { backgroundColor: colors.isDoneBg },
  name: { flex: 1, fontSize: theme.font.subhead, color: theme.color.text },
  count: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
});
