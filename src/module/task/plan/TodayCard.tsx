/*
 * Draws the count of what is left today, and the entry that leads to the other tasks. The card
 * reads `store.today` inside an observer, so a reload changes the numbers without new props. The
 * entry reads no store and leaves its press to the caller.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../card/look";
import { todayCaption } from "./planTexts";
import type { TaskPlanStore } from "./TaskPlanStore";

/** How much is left for today. */
export const TodayCard = observer((props: { store: TaskPlanStore; children: ReactNode }) => {
  // Undefined while the store has nothing for today, and the count is then a dash. A real 0 is
  // still shown as 0, because `??` replaces only null and undefined.
  const summary = props.store.today?.summary;
  // The comparison with 0 yields a boolean, so no bare 0 ends up in the View, where React Native
  // allows no text.
  return (
    <View style={styles.card}>
      <View style={styles.words}>
        <Text style={styles.label}>今天还需处理</Text>
        <Text style={look.note}>{todayCaption(props.store)}</Text>
        {summary && summary.extraHandledCount > 0 && (
          <Text style={look.note}>额外处理 {summary.extraHandledCount} 件</Text>
        )}
      </View>
      <Text testID="plan-pending-count" style={styles.count}>
        {summary?.pendingCount ?? "—"}
        <Text style={styles.unit}> 件</Text>
      </Text>
      {props.children}
    </View>
  );
});

export const OtherEntry = ({ onPress }: { onPress: () => void }) => (
  <Pressable
    testID="plan-other-entry"
    role="button"
    style={({ pressed }) => [look.target, styles.entry, pressed && look.pressed]}
    onPress={onPress}
  >
    <Text style={look.link}>其他任务</Text>
    <Icon name="right" size={14} color={theme.color.accent} />
  </Pressable>
);

/**
 * `card` has no padding on the right: `count` brings a margin and `entry` its own padding, so a
 * child placed last can take presses up to the card's edge.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: "row",
    alignItems: "center",
    marginHorizontal: theme.space.m,
    marginVertical: 6,
    paddingLeft: theme.space.l,
    paddingVertical: theme.space.m,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  words: { flex: 1, gap: 2 },
  label: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
  count: { marginRight: theme.space.l, fontSize: 32, fontWeight: "700", color: theme.color.accent },
  unit: { fontSize: theme.font.subhead, fontWeight: "400", color: theme.color.textSecondary },
  entry: {
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: theme.space.s,
    paddingRight: theme.space.m,
  },
});
