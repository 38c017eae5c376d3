/*
 * Lets the user choose last month, this month or a period of their own, whose two days share one
 * date wheel. The raw choice is kept in `chosen`, and each render derives from it `period`, the
 * ordered pair that is shown and confirmed. The tabs decide which of the two days the wheel turns.
 * Nothing reaches the caller before `onConfirm`.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { DateWheel } from "@/component/form/date/DateWheel";
import { PanelHeader } from "@/component/form/wheel/PanelHeader";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ACCENT_FILL, look } from "../../card/look";
import {
  choosableDays,
  formatDate,
  inOrder,
  PERIOD_NAMES,
  type PeriodEnd,
  type PeriodValue,
  parseDate,
  withType,
} from "../period";
import { FilterSheet } from "./FilterSheet";
import { useWorkingValue } from "./useWorkingValue";

const TITLE = "选择时间";
const TYPES = ["lastMonth", "thisMonth", "custom"] as const;
/**
 * The first item of each pair is a key of the period, used to read the day and to write it back.
 */
const ENDS = [
  ["prodate1", "开始时间"],
  ["prodate2", "结束时间"],
] as const;

interface PeriodPickerSheetProps {
  /**
   * The caller owns this: neither confirming nor cancelling hides the sheet from in here.
   */
  visible: boolean;
  /**
   * Compared by identity: a new object, even with equal days, discards the choice made so far in
   * an open sheet.
   */
  value: PeriodValue;
  /**
   * Runs for the cancel button and for the sheet's own way of closing.
   */
  onCancel(): void;
  onConfirm(period: PeriodValue): void;
}

export function PeriodPickerSheet({ visible, value, onCancel, onConfirm }: PeriodPickerSheetProps) {
  // Stays as the wheel left it, possibly with the start after the end. Show and confirm `period`
  // instead.
  const [chosen, choose] = useWorkingValue(visible, () => value, value);
  // Restarts together with `chosen`, so a fresh period is edited from its start day.
  const [activeEnd, activate] = useWorkingValue<PeriodEnd>(visible, () => "prodate1", value);
  // The other end moves along, and returns when the wheel does.
  const period = inOrder(chosen, activeEnd);
  // Updated on each opening, since the app can run for days.
  const [limits] = useWorkingValue(visible, () => choosableDays());
  // The wheel writes on top of `chosen`, which leaves the other end's original day in place for
  // its return. With 05-31 to 06-01, turning the start to 06-15 shows 06-15 twice, yet `chosen`
  // still holds 06-01. The type buttons and tabs write `period`, and so make a moved end final.
  return (
    <FilterSheet
      visible={visible}
      title={TITLE}
      onClose={onCancel}
      // The wheels do their own scrolling.
      scrolls={false}
      style={styles.sheet}
      header={
        <PanelHeader left={{ text: "取消", onPress: onCancel }} onOk={() => onConfirm(period)}>
          {TITLE}
        </PanelHeader>
      }
    >
      <View role="radiogroup" style={styles.row}>
        {TYPES.map((type) => (
          <Pressable
            key={type}
            role="radio"
            aria-checked={type === period.type}
            style={styles.choice}
            onPress={() => choose(withType(period, type))}
          >
            <Text style={[styles.pill, type === period.type && [styles.marked, styles.filled]]}>
              {PERIOD_NAMES[type]}
            </Text>
          </Pressable>
        ))}
      </View>
      <View role="tablist" style={styles.row}>
        {ENDS.map(([end, title]) => (
          <Pressable
            key={end}
            role="tab"
            aria-selected={end === activeEnd}
            style={[styles.choice, styles.end, end === activeEnd && styles.underlined]}
            onPress={() => {
              // Pressing the active tab must not settle the period, or a day that had moved along
              // could no longer return.
              if (end === activeEnd) return;
              // Fixes what is on show before the other end takes over. Otherwise the raw pair
              // would be put in order around the new end, and the day just set could move.
              choose(period);
              activate(end);
            }}
          >
            <Text style={look.note}>{title}</Text>
            <Text style={[styles.day, end === activeEnd && styles.marked]}>{period[end]}</Text>
          </Pressable>
        ))}
      </View>
      <DateWheel
        subject={activeEnd}
        mode="date"
        date={parseDate(period[activeEnd])}
        {...limits}
        onChange={(date) => choose({ ...chosen, type: "custom", [activeEnd]: formatDate(date) })}
      />
    </FilterSheet>
  );
}

/**
 * An inactive tab has a border of the same width in another colour, so switching tabs shifts
 * nothing.
 */
const styles = StyleSheet.create({
  sheet: { maxHeight: "90%" },
  row: {
    flexDirection: "row",
    gap: theme.space.m,
    paddingHorizontal: theme.space.l,
    paddingTop: theme.space.s,
  },
  choice: { flex: 1, minHeight: theme.touch, justifyContent: "center" },
  pill: {
    overflow: "hidden",
    borderRadius: 16,
    backgroundColor: theme.color.inset,
    fontSize: theme.font.body,
    lineHeight: 32,
    textAlign: "center",
    color: theme.color.text,
  },
  filled: { backgroundColor: ACCENT_FILL },
  marked: { fontWeight: "700", color: theme.color.accent },
  end: {
    alignItems: "center",
    paddingBottom: 6,
    borderBottomWidth: 2,
    borderBottomColor: theme.color.line,
  },
  underlined: { borderBottomColor: theme.color.accent },
  day: { fontSize: theme.font.base, lineHeight: 24, color: theme.color.text },
});
