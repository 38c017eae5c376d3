/*
 * Lets the user pick the payment period, by a tab or by a range from the calendar that drops under
 * the tabs. The period itself belongs to the parent: both ways end in `onChange`, and only whether
 * the calendar is open comes from useCalendarDrop. A custom range is checked for its length first,
 * and a refused one never reaches `onChange`.
 */
import { Pressable, StyleSheet, View } from "react-native";
import type { Period } from "@/component/calendar/period";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import { toast } from "@/core/look/toast";
import { CalendarDrop } from "../statistics/period/CalendarDrop";
import { DateTabs } from "../statistics/period/DateTabs";
import { DateType } from "../statistics/period/dateRange";
import { useCalendarDrop } from "../statistics/period/useCalendarDrop";
import { isWithinYear, type PaymentPeriod, paymentDays } from "./period";

interface PeriodBarProps {
  period: PaymentPeriod;
  onChange: (period: PaymentPeriod) => void;
  /** Called when a range is confirmed in the calendar; false if it was refused as too long. */
  onCustomRange: (isAccepted: boolean) => void;
}

/** The six periods, and the dates of a custom range. */
export function PeriodBar({ period, onChange, onCustomRange }: PeriodBarProps) {
  const { row, under: calendar, open, close } = useCalendarDrop();

  // The calendar closes whether or not the range is accepted. `onCustomRange` hears the verdict
  // before `onChange` runs. From 2024-01-01, an end on 2025-01-01 is accepted, while 2025-01-02
  // brings the toast and leaves the period as it was.
  const confirm = ({ startDate, endDate }: Period) => {
    close();
    const isAccepted = isWithinYear(startDate, endDate);
    onCustomRange(isAccepted);
    if (!isAccepted) return toast.show("日期范围不得超过一年", 2);
    onChange({
      receivePaymentTimeBegin: startDate,
      receivePaymentTimeEnd: endDate,
      type: DateType.Custom,
    });
  };

  return (
    <>
      <View ref={row} collapsable={false} style={styles.tabs}>
        <DateTabs
          // If the calendar closes without a range, the current period is marked again.
          activeType={calendar ? DateType.Custom : (period.type ?? DateType.ThisMonth)}
          onChange={(range) => {
            // An open calendar keeps the custom tab marked, so it has to close for the chosen tab
            // to show as active.
            close();
            onChange({ ...paymentDays(range), type: range.type });
          }}
          onPressCustom={open}
        />
      </View>
      {period.type === DateType.Custom && <CustomDateView period={period} onPress={open} />}
      {calendar && <CalendarDrop under={calendar} onConfirm={confirm} onClose={close} />}
    </>
  );
}

function CustomDateView({ period, onPress }: { period: PaymentPeriod; onPress: () => void }) {
  // Joins both ends with "~" into one text, which also serves in the label for screen readers.
  const dates = [period.receivePaymentTimeBegin, period.receivePaymentTimeEnd]
    .map((day) => dateUtils.formatDataWith(day))
    .join("~");
  return (
    <Pressable
      role="button"
      aria-label={`选择日期 ${dates}`}
      style={styles.custom}
      onPress={onPress}
    >
      <Text style={styles.dates}>{dates}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tabs: {
    paddingHorizontal: theme.space.m,
    paddingVertical: theme.space.s,
    backgroundColor: theme.color.surface,
  },
  /** The line with the dates fills the gap above the card. */
  custom: { height: 50, marginBottom: -10, alignItems: "center", justifyContent: "center" },
  dates: { fontSize: theme.font.body, color: theme.color.text },
});
