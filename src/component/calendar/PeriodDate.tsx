/*
 * Lets the user press a first and a last day, or take a shortcut. `Panel` is mounted only while
 * visible and holds the chosen days as its state, so hiding it drops them. Presses in the calendar
 * pass through `pressDay`, and `dayMark` derives the marks from the result. The button and the
 * shortcuts both end in `confirm`, which calls the owner but does not hide the panel.
 */
import { useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { dayjs } from "@/core/date/dayjs";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { Button } from "../button/Button";
import { DividerLineH } from "../card/DividerLineH";
import { ScrollView } from "../ScrollView";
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
  /**
   * Replaces the default shortcuts. Their dates are used as given and are not computed again when
   * pressed.
   */
  pickShortcuts?: Shortcut[];
  style?: StyleProp<ViewStyle>;
}

/**
 * Picks a first and a last day. The owner shows and hides the panel, which opens without a chosen
 * day each time.
 */
export function PeriodDate({ visible = false, ...props }: PeriodDateProps) {
  return visible ? <Panel {...props} /> : null;
}

function Panel({ onConfirm, onConfirmMoment, onCancel, pickShortcuts, style }: PeriodDateProps) {
  const [range, setRange] = useState(NO_DAYS);

  // `null` stands for an incomplete choice. The user then sees a hint, no callback runs and the
  // chosen days stay as they are.
  const confirm = (period: Period | null) => {
    if (!period) {
      toast.show("请选择起止日期");
      return;
    }
    const { startDate, endDate } = period;
    // Widens the two days to full length, from 00:00:00.000 on the first to 23:59:59.999 on the
    // last, so that a single day also gives a range and not one moment.
    onConfirmMoment?.(
      dayjs(startDate).startOf("day").toDate(),
      dayjs(endDate).endOf("day").toDate(),
    );
    // The first argument is ready for display, such as "2024-03-04 — 2024-03-10". The other two
    // are the same days on their own.
    onConfirm(`${startDate} — ${endDate}`, startDate, endDate);
  };
  // "Last week" is computed when pressed: the panel may have been open since yesterday.
  const pressShortcut = (shortcut: Shortcut) =>
    confirm(
      pickShortcuts
        ? shortcut
        : (defaultShortcuts().find(({ key }) => key === shortcut.key) ?? null),
    );

  // `setRange` gets a function, so that a second press before the next render builds on the first.
  // A shortcut leaves the range alone and confirms its own period at once.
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
          <Button
            key={shortcut.key}
            text={shortcut.label}
            style={styles.target}
            textStyle={styles.chip}
            onPress={() => pressShortcut(shortcut)}
          />
        ))}
      </View>
      <DividerLineH />
      <View style={styles.buttons}>
        <Button
          text="取消"
          style={[styles.button, styles.cancel]}
          textStyle={styles.cancelText}
          onPress={onCancel}
        />
        <Button
          text="确定"
          style={styles.button}
          textStyle={styles.confirmText}
          onPress={() => confirm(chosenPeriod(range))}
        />
      </View>
    </View>
  );
}

/**
 * Only `days` may shrink: in a low panel the calendar scrolls while the shortcuts and buttons keep
 * their height. A chip is 30 high (19 for the line and 5.5 twice), so a radius of 15 rounds its
 * ends fully, and `target` gives it a touch height of 48.
 */
const styles = StyleSheet.create({
  panel: { width: "100%", height: "100%", backgroundColor: theme.color.surface },
  days: { flexShrink: 1 },
  shortcuts: { flexDirection: "row", flexWrap: "wrap", paddingHorizontal: theme.space.s },
  target: { height: 48, paddingHorizontal: theme.space.xs },
  chip: {
    paddingHorizontal: theme.space.m,
    paddingVertical: 5.5,
    overflow: "hidden",
    borderRadius: 15,
    fontSize: theme.font.subhead,
    lineHeight: 19,
    color: colors.fontBlue,
    backgroundColor: theme.color.page,
  },
  buttons: { flexDirection: "row" },
  button: { flex: 1, height: 50 },
  cancel: { backgroundColor: colors.bgE5 },
  cancelText: { fontSize: theme.font.base, color: theme.color.text },
  confirmText: { fontSize: theme.font.base, color: colors.fontBlue },
});
