/*
 * Shows a range of days as a bar that opens a calendar below it. The range belongs to the parent:
 * it comes in as props, and a confirmed choice goes back through onConfirm without being kept
 * here. The bar therefore shows new dates only once the parent passes them.
 */
import { Pressable, StyleSheet } from "react-native";
import type { Period } from "@/component/calendar/period";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import { CalendarDrop } from "../statistics/period/CalendarDrop";
import { useCalendarDrop } from "../statistics/period/useCalendarDrop";

interface DateRangeFilterProps extends Period {
  onConfirm: (startDate: string, endDate: string) => void;
}

export function DateRangeFilter({ startDate, endDate, onConfirm }: DateRangeFilterProps) {
  // `under` is both the calendar's place and the sign that it is open: undefined means closed, so
  // there is no separate flag to keep in step.
  const { row, under, open, close } = useCalendarDrop();
  const dates = `${dateUtils.formatDataWith(startDate)}   至  ${dateUtils.formatDataWith(endDate)}`;
  return (
    <>
      <Pressable
        ref={row}
        role="button"
        aria-label={`选择日期 ${dates}`}
        aria-expanded={under !== undefined}
        style={styles.bar}
        onPress={under ? close : open}
      >
        <Icon name="calendar" color={theme.color.textSecondary} />
        <Text style={styles.dates}>{dates}</Text>
        <Icon name="down" />
      </Pressable>
      {under && (
        <CalendarDrop
          under={under}
          onClose={close}
          onConfirm={(period) => {
            // The calendar doesn't close itself on confirming, so this does it before the parent
            // hears of the new range.
            close();
            onConfirm(period.startDate, period.endDate);
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: theme.touch,
    marginHorizontal: theme.space.m,
    marginVertical: theme.space.s,
    paddingHorizontal: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.s,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  dates: { flex: 1, fontSize: theme.font.body, color: theme.color.text },
});
