import { useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { dayjs } from "@/core/date/dayjs";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { DividerLineH } from "../card/DividerLineH";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { theme } from "../theme";
import { chosenPeriod, dayMark, NO_DAYS, pressDay } from "./dayRange";
import { MonthCalendar } from "./MonthCalendar";
import { defaultShortcuts, type Period, type Shortcut } from "./period";

interface PeriodDateProps {
  visible?: boolean;
  /** Gets the start of the first day and the end of the last. */
  onConfirmMoment?: (start: Date, end: Date) => void;
  onConfirm: (text: string, startDate: string, endDate: string) => void;
  onCancel: () => void;
  pickShortcuts?: Shortcut[];
  style?: StyleProp<ViewStyle>;
}

/** Picks a first and a last day. The owner hides the panel; each time it opens with none chosen. */
export function PeriodDate({ visible = false, ...props }: PeriodDateProps) {
  return visible ? <Panel {...props} /> : null;
}

function Panel({ onConfirm, onConfirmMoment, onCancel, pickShortcuts, style }: PeriodDateProps) {
  const [range, setRange] = useState(NO_DAYS);

  const confirm = (period: Period | null) => {
    if (!period) {
      toast.show("请选择起止日期");
      return;
    }
    const { startDate, endDate } = period;
    onConfirmMoment?.(
      dayjs(startDate).startOf("day").toDate(),
      dayjs(endDate).endOf("day").toDate(),
    );
    onConfirm(`${startDate} — ${endDate}`, startDate, endDate);
  };
  // What "last week" means is decided by the press, not by when the panel was opened.
  const pressShortcut = (shortcut: Shortcut) =>
    confirm(
      pickShortcuts
        ? shortcut
        : (defaultShortcuts().find(({ key }) => key === shortcut.key) ?? null),
    );

  return (
    <View style={[styles.panel, style]}>
      <ScrollView style={styles.days} bounces={false}>
        <MonthCalendar
          markOf={(day) => dayMark(range, day)}
          onDayPress={(day) => setRange((chosen) => pressDay(chosen, day))}
        />
      </ScrollView>
      <DividerLineH />
      <View style={styles.shortcuts}>
        {(pickShortcuts ?? defaultShortcuts()).map((shortcut) => (
          <Pressable
            key={shortcut.key}
            accessibilityRole="button"
            style={({ pressed }) => [styles.target, pressed && styles.pressed]}
            onPress={() => pressShortcut(shortcut)}
          >
            <View style={styles.chip}>
              <Text style={styles.chipText}>{shortcut.label}</Text>
            </View>
          </Pressable>
        ))}
      </View>
      <DividerLineH />
      <View style={styles.buttons}>
        <Pressable
          accessibilityRole="button"
          style={({ pressed }) => [styles.button, styles.cancel, pressed && styles.pressed]}
          onPress={onCancel}
        >
          <Text style={styles.cancelText}>取消</Text>
        </Pressable>
        <Pressable
          accessibilityRole="button"
          style={({ pressed }) => [styles.button, pressed && styles.pressed]}
          onPress={() => confirm(chosenPeriod(range))}
        >
          <Text style={styles.confirmText}>确定</Text>
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { width: "100%", height: "100%", backgroundColor: theme.color.surface },
  days: { flexShrink: 1 },
  shortcuts: { flexDirection: "row", flexWrap: "wrap", paddingHorizontal: theme.space.s },
  target: { height: 48, paddingHorizontal: theme.space.xs, justifyContent: "center" },
  chip: {
    height: 30,
    paddingHorizontal: theme.space.m,
    justifyContent: "center",
    borderRadius: 15,
    backgroundColor: theme.color.page,
  },
  chipText: { fontSize: theme.font.subhead, color: colors.fontBlue },
  buttons: { flexDirection: "row" },
  button: { flex: 1, height: 50, alignItems: "center", justifyContent: "center" },
  cancel: { backgroundColor: colors.bgE5 },
  cancelText: { fontSize: theme.font.base, color: theme.color.text },
  confirmText: { fontSize: theme.font.base, color: colors.fontBlue },
  pressed: { opacity: 0.5 },
});
