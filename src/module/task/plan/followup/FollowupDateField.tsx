/*
 * Lets the user set a day with two quick tiles or a calendar. The day itself lives with the
 * caller: a choice goes through `choose` to `onChange`, and the `value` that comes back decides
 * which tile is selected. Only the base day and whether the calendar is open are kept here.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { BusinessDatePicker } from "@/component/form/date/BusinessDatePicker";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import {
  addBusinessDays,
  businessToday,
  type Instant,
  isFollowupDay,
} from "@/core/date/businessDay";
import { look } from "../../card/look";
import { TaskIcon } from "../../TaskIcon";
import { formatFollowupDate, formatShortDay } from "../protocol/planTimes";
import { ChoiceTile, ChoiceTiles } from "./ChoiceTile";

const TITLE = "下次跟进日期";
/**
 * Each title with the number of days added to the base day. The title is also the tile's React
 * key, so it must be unique.
 */
const QUICK_CHOICES = [
  ["明天", 1],
  ["3天后", 3],
] as const;

interface FollowupDateFieldProps {
  /** A day, or empty. */
  value: string;
  onChange: (day: string) => void;
  disabled?: boolean;
  /** The day that the quick choices count from; read once, when the field mounts. */
  businessDate?: Instant | null | undefined;
}

/** The day of the next follow-up: tomorrow, in three days, or any day of the calendar. */
export function FollowupDateField({ value, disabled = false, ...props }: FollowupDateFieldProps) {
  // Held in state, the base day stays the same when the date changes while the field is open. A
  // quick day already chosen thus keeps its tile.
  const [today] = useState(() => businessToday(props.businessDate));
  const [isPicking, setIsPicking] = useState(false);
  const quick = QUICK_CHOICES.map(([title, days]) => ({
    title,
    day: addBusinessDays(today, days),
  }));
  // True for a day that no quick tile offers, so an empty value selects no tile. A quick day
  // picked in the calendar selects its quick tile, not the third one.
  const isOwnDay = value !== "" && quick.every(({ day }) => day !== value);
  // The calendar confirms through here too. It can still be open when the field becomes disabled,
  // and its choice is then ignored.
  const choose = (day: string) => {
    if (!disabled) props.onChange(day);
  };
  // The calendar gets `value` only if `isFollowupDay` accepts it, and otherwise starts from the
  // base day.
  return (
    <View style={styles.field}>
      <ChoiceTiles label={TITLE}>
        {quick.map(({ title, day }) => (
          <ChoiceTile
            key={title}
            title={title}
            label={`${title}，${formatFollowupDate(day)}`}
            note={formatShortDay(day)}
            selected={day === value}
            disabled={disabled}
            onPress={() => choose(day)}
          />
        ))}
        <ChoiceTile
          title="自选日期"
          label={`${TITLE}，${value ? `${formatFollowupDate(value)}，修改` : "请选择日期，选择"}`}
          note={isOwnDay ? formatShortDay(value) : "打开日历"}
          selected={isOwnDay}
          disabled={disabled}
          onPress={() => setIsPicking(true)}
        />
      </ChoiceTiles>
      {value !== "" && (
        <View style={look.row}>
          <TaskIcon name="calendar" size={14} color={theme.color.accent} />
          <Text style={look.link}>{formatFollowupDate(value)}</Text>
          <Text style={look.note}>再次提醒</Text>
        </View>
      )}
      <BusinessDatePicker
        visible={isPicking}
        title={TITLE}
        value={isFollowupDay(value) ? value : today}
        onConfirm={choose}
        onClose={() => setIsPicking(false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: theme.space.s } });
