/*
 * Edits a pair of times such as "08:30" and "17:00" with one time chooser for each end. The pair
 * comes in as `valueId`, and picking one end reports a new pair in which the other stays as it
 * was. The two ends are not compared, so the start may be later than the end.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { dateUtils } from "@/core/date/dateUtils";
import { colors } from "@/core/look/colors";
import { Text } from "../../Text";
import { DatePicker } from "../date/DatePicker";
import type { FormRowProps } from "../types";

/** A start and an end time of the day. */
export function DateRangeEditor({ item, valueId, callBack }: FormRowProps) {
  // Anything but an array of two counts as no times at all, and both ends then show their
  // placeholders.
  const times = Array.isArray(valueId) && valueId.length === 2 ? valueId : [];
  const [start = "", end = ""] = times as string[];
  // Reports the pair as the value and the joined pair as the text. While only the start is chosen,
  // the pair is ["08:30", ""] and the text "08:30-".
  const change = (range: [string, string]) => callBack(item.key, range, range.join("-"));
  const title = item.title ?? "";
  return (
    <View style={styles.line}>
      <TimePicker
        title={title}
        time={start}
        placeholder="开始时间"
        onPick={(time) => change([time, end])}
      />
      <Text style={styles.dash}>{" - "}</Text>
      <TimePicker
        title={title}
        time={end}
        placeholder="结束时间"
        onPick={(time) => change([start, time])}
      />
    </View>
  );
}

interface TimeProps {
  title: string;
  time: string;
  placeholder: string;
  onPick: (time: string) => void;
}

/**
 * The chooser works on a full date, so the time is placed on today and only its hours and minutes
 * are read back.
 */
const TimePicker = ({ onPick, ...time }: TimeProps) => (
  <DatePicker
    title={time.title}
    mode="time"
    value={today(time.time)}
    onOk={(picked) => onPick(dateUtils.dateStr(picked, "HH:mm"))}
  >
    <Time {...time} />
  </DatePicker>
);

/**
 * `onClick` is not passed by `TimePicker`: `DatePicker` adds it when it clones its child, and
 * without handing it to `onPress` the chooser would not open.
 */
function Time({
  time,
  placeholder,
  onClick,
}: Omit<TimeProps, "onPick"> & { onClick?: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={time ? `${placeholder} ${time}` : placeholder}
      style={styles.time}
      onPress={onClick}
    >
      <Text style={[styles.text, !time && styles.placeholder]}>{time || placeholder}</Text>
    </Pressable>
  );
}

/** That time of today, or nothing without a time. */
function today(time: string): Date | undefined {
  // "08:30" gives [8, 30]. An empty string gives [0], so it is the missing minutes that reveal it,
  // and the chooser then starts from the current time.
  const [hours, minutes] = time.split(":").map(Number);
  if (hours === undefined || minutes === undefined) return undefined;
  const date = new Date();
  date.setHours(hours, minutes, 0, 0);
  return date;
}

const styles = StyleSheet.create({
  line: { flex: 1, flexDirection: "row", alignItems: "center", justifyContent: "flex-end" },
  dash: { color: colors.fontGray },
  time: { minWidth: 44, height: 44, alignItems: "flex-end", justifyContent: "center" },
  text: { fontSize: 14, color: colors.fontBase },
  placeholder: { color: colors.fontGray },
});
