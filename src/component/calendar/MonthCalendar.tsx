/*
 * Draws a month as a grid of pressable days and keeps only the month on show as state. The marks
 * belong to the owner: `markOf` is asked about each day of the month on every render, and
 * `onDayPress` hands a pressed day back, so a new mark appears when the owner renders again with a
 * different answer. `weeksOf` lays out the grid, and `Day` turns a mark into a circle, a band or
 * both.
 */
import type { Dayjs } from "dayjs";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { dayjs } from "@/core/date/dayjs";
import { colors } from "@/core/look/colors";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { theme } from "../theme";
import type { DayMark } from "./dayRange";
import { dayText } from "./period";

/**
 * Indexed by the month number of dayjs, which starts at 0 for January.
 */
const MONTHS = [
  "一月",
  "二月",
  "三月",
  "四月",
  "五月",
  "六月",
  "七月",
  "八月",
  "九月",
  "十月",
  "十一月",
  "十二月",
];
/**
 * These are the column heads, and `weeksOf` also takes its number of columns from them.
 */
const WEEKDAYS = ["周一", "周二", "周三", "周四", "周五", "周六", "周日"];

interface MonthCalendarProps {
  markOf: (day: string) => DayMark | undefined;
  /** Called with the day as "YYYY-MM-DD". */
  onDayPress: (day: string) => void;
}

/** One month at a time, starting with the current one, without days of the adjacent months. */
export function MonthCalendar({ markOf, onDayPress }: MonthCalendarProps) {
  // Holds the first day of the month, from which `weeksOf` counts. Adding or subtracting a month
  // keeps it there, since every month has a day 1.
  const [month, setMonth] = useState(() => dayjs().startOf("month"));
  // Computed on each render and as text, so that it can be compared directly with the days in the
  // grid.
  const today = dayText(dayjs());
  return (
    <View style={styles.calendar}>
      <View style={styles.head}>
        <Turn icon="left" label="上个月" onPress={() => setMonth(month.subtract(1, "month"))} />
        <Text role="heading" style={styles.month}>
          {month.year()}年 {MONTHS[month.month()]}
        </Text>
        <Turn icon="right" label="下个月" onPress={() => setMonth(month.add(1, "month"))} />
      </View>
      <View style={styles.week}>
        {WEEKDAYS.map((weekday) => (
          <Text key={weekday} style={styles.weekday}>
            {weekday}
          </Text>
        ))}
      </View>
      {weeksOf(month).map((week, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a week is known by its row
        <View key={row} style={styles.week}>
          {week.map((day, column) =>
            day ? (
              <Day
                key={day}
                day={day}
                isToday={day === today}
                mark={markOf(day)}
                onPress={onDayPress}
              />
            ) : (
              // biome-ignore lint/suspicious/noArrayIndexKey: an empty cell is known by its column
              <View key={column} style={styles.day} />
            ),
          )}
        </View>
      ))}
    </View>
  );
}

/** Always six weeks, so that nothing below moves when the month changes. */
function weeksOf(month: Dayjs): string[][] {
  // The number of empty cells before the 1st: 3 for a month that starts on a Thursday, with weeks
  // from Monday. The locale of dayjs decides where a week starts, and it has to agree with
  // `WEEKDAYS`, or the days stand under the wrong heads.
  const before = month.diff(month.startOf("week"), "day");
  return [0, 1, 2, 3, 4, 5].map((week) =>
    WEEKDAYS.map((_, column) => {
      // Counts from 0 for the 1st. With `before` at 3, the first row runs from -3 to 3: three
      // empty cells, then the 1st to the 4th. At most 6 empty cells and 31 days are needed, so 37
      // of the 42 cells suffice for any month.
      const day = week * 7 + column - before;
      return day >= 0 && day < month.daysInMonth() ? dayText(month.add(day, "day")) : "";
    }),
  );
}

interface DayProps {
  day: string;
  isToday: boolean;
  mark: DayMark | undefined;
  onPress: (day: string) => void;
}

function Day({ day, isToday, mark, onPress }: DayProps) {
  // A single day and both ends of a range get the filled circle. The days between them get only
  // the band.
  const isEnd = mark !== undefined && mark !== "between";
  // The band comes before the circle so that the circle covers it. A single day has no band, as
  // there is no neighbour to connect it with. The number loses its leading zero: "05" is shown as
  // 5.
  return (
    <Pressable
      role="button"
      aria-label={day}
      aria-selected={mark !== undefined}
      style={({ pressed }) => [styles.day, pressed && styles.pressed]}
      onPress={() => onPress(day)}
    >
      {mark !== undefined && mark !== "single" && (
        <View
          style={[
            styles.between,
            mark === "start" && styles.fromMiddle,
            mark === "end" && styles.toMiddle,
          ]}
        />
      )}
      <View style={[styles.circle, isEnd && styles.end]}>
        <Text style={[styles.number, isToday && styles.today, isEnd && styles.endText]}>
          {Number(day.slice(8))}
        </Text>
      </View>
    </Pressable>
  );
}

interface TurnProps {
  icon: "left" | "right";
  label: string;
  onPress: () => void;
}

const Turn = ({ icon, label, onPress }: TurnProps) => (
  <Pressable
    role="button"
    aria-label={label}
    style={({ pressed }) => [styles.turn, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Icon name={icon} color={theme.color.text} />
  </Pressable>
);

/**
 * The cells of a week touch, so the bands of neighbouring days join into one. At the first day the
 * band starts in the middle of the cell and at the last it stops there, hidden under the circle,
 * which has the same height of 40.
 */
const styles = StyleSheet.create({
  calendar: { paddingHorizontal: theme.space.s, backgroundColor: theme.color.surface },
  head: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  turn: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  month: { fontSize: theme.font.base, color: theme.color.text },
  week: { flexDirection: "row" },
  weekday: {
    flex: 1,
    paddingVertical: 6,
    fontSize: theme.font.caption,
    textAlign: "center",
    color: theme.color.textHint,
  },
  day: { flex: 1, height: 44, alignItems: "center", justifyContent: "center" },
  circle: {
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 20,
  },
  end: { backgroundColor: colors.fontBlue },
  between: { position: "absolute", left: 0, right: 0, height: 40, backgroundColor: "#0F98EA66" },
  fromMiddle: { left: "50%" },
  toMiddle: { right: "50%" },
  number: { fontSize: theme.font.base, color: theme.color.text, fontVariant: ["tabular-nums"] },
  today: { fontWeight: "bold", color: colors.fontBlue },
  endText: { color: "#fff" },
  pressed: { opacity: 0.5 },
});
