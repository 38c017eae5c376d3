/*
 * Draws the days that `useStrip` supplies as pressable cells, below a head with the shown date and
 * two buttons. The component keeps no state of its own: the buttons call `turn` with -1 or 1, and
 * a cell hands its whole item to `press`. A day is known by its offset, which is the key of its
 * cell, decides the highlight and marks today at 0.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { getWeek } from "@/core/date/labels";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { theme } from "../theme";
import { DateChooseMode } from "./period";
import { type StripProps, useStrip } from "./useStrip";

interface CalendarDaysStripProps extends StripProps {
  /** The text between the two arrows. */
  dateShow?: string;
}

/** The seven days of a week, Monday first. */
export function CalendarDaysStrip({ dateShow, ...props }: CalendarDaysStripProps) {
  const { items, selected, turn, press } = useStrip(DateChooseMode.day, props);
  return (
    <View style={styles.strip}>
      <View style={styles.head}>
        <WeekButton text="前一周" icon="left" onPress={() => turn(-1)} />
        <Text style={styles.date}>{dateShow}</Text>
        <WeekButton text="后一周" icon="right" onPress={() => turn(1)} />
      </View>
      <View style={styles.days}>
        {items.map((item) => {
          // Offsets are compared, not dates. If no item on this page has the selected offset, no
          // cell is highlighted.
          const isSelected = item.offset === selected;
          // Completes the name for screen readers, because the cell itself shows only the day of
          // the month: "2024-03-05" is cut to "05".
          const weekday = getWeek(item.startDate);
          // The chosen day keeps its blue background while pressed, since the pressed colour
          // applies to the other days only.
          return (
            <Pressable
              key={item.offset}
              role="button"
              aria-label={`${item.startDate} ${weekday}`}
              aria-selected={isSelected}
              style={({ pressed }) => [
                styles.day,
                isSelected ? styles.selected : pressed && styles.pressed,
              ]}
              onPress={() => press(item)}
            >
              <Text
                style={[
                  styles.number,
                  item.offset === 0 && styles.today,
                  isSelected && styles.selectedText,
                ]}
              >
                {item.startDate.slice(8)}
              </Text>
              <Text style={[styles.weekday, isSelected && styles.selectedText]}>{weekday}</Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

interface WeekButtonProps {
  text: string;
  icon: "left" | "right";
  onPress: () => void;
}

/**
 * The icon comes first in the row. For the next week the row is reversed, which puts the arrow
 * after the text, so that both arrows stand at the outer edges.
 */
const WeekButton = ({ text, icon, onPress }: WeekButtonProps) => (
  <Pressable
    role="button"
    style={({ pressed }) => [
      styles.week,
      icon === "right" && styles.nextWeek,
      pressed && styles.pressed,
    ]}
    onPress={onPress}
  >
    <Icon name={icon} size={14} />
    <Text style={styles.weekText}>{text}</Text>
  </Pressable>
);

/**
 * The heights are fixed: 40 for the head and 52 for the days leave 18 of the strip's 110 below
 * them. The week buttons are 44 high and centred, so they stand out of the head by 2 above and
 * below.
 */
const styles = StyleSheet.create({
  strip: { height: 110, backgroundColor: theme.color.surface },
  head: {
    height: 40,
    paddingHorizontal: theme.space.s,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  date: { fontSize: theme.font.body, color: theme.color.text },
  week: { height: 44, paddingHorizontal: 4, flexDirection: "row", alignItems: "center", gap: 2 },
  nextWeek: { flexDirection: "row-reverse" },
  weekText: { fontSize: theme.font.subhead, color: theme.color.textHint },
  days: { flexDirection: "row", justifyContent: "space-around", paddingHorizontal: theme.space.xs },
  day: {
    width: 44,
    height: 52,
    gap: 2,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: theme.radius.m,
  },
  selected: { backgroundColor: "#0062FF" },
  number: { fontSize: theme.font.base, color: theme.color.text },
  today: { fontWeight: "bold" },
  weekday: { fontSize: theme.font.caption, color: theme.color.textHint },
  selectedText: { color: "#fff" },
  pressed: { backgroundColor: theme.color.pressed },
});
