/*
 * Lets the user set a range of days, either with a shortcut chip or by picking each end in its own
 * box. The range belongs to the parent: every change is reported as a whole `{ start, end }` pair
 * and shows only once it comes back through the props. The order of the two days isn't checked
 * here. An end that isn't set is reported as an empty string.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { dateUtils } from "@/core/date/dateUtils";
import { colors } from "@/core/look/colors";
import { DatePicker } from "../form/date/DatePicker";
import { parseDay } from "../form/date/dateParts";
import { Chip } from "../select/Chip";
import { Text } from "../Text";
import { dateShortcuts } from "./dateShortcuts";
import { GridView } from "./GridView";
import { PANEL_WIDTH } from "./gridLayout";
import type { DateRange } from "./types";

interface SlideFilterDateItemProps {
  dateStart?: string | undefined;
  dateEnd?: string | undefined;
  onDateSelectChanged: (range: DateRange) => void;
  /** Shows the shortcuts. */
  showExt?: boolean | undefined;
  dateTitles?: string[] | undefined;
}

/** The picker offers no day before this one. */
const EARLIEST = new Date(1970, 1, 1);

/** A range of days, with shortcuts. */
export function SlideFilterDateItem(props: SlideFilterDateItemProps) {
  const { dateStart, dateEnd, onDateSelectChanged } = props;
  // Worked out once, when the item is first shown. Later changes of `dateTitles` have no effect
  // until it is mounted again.
  const [shortcuts] = useState(() => dateShortcuts(props.dateTitles));
  return (
    <>
      {props.showExt && (
        <GridView
          items={shortcuts}
          numberOFCol={3}
          itemMargin={8}
          containerStyle={{ width: PANEL_WIDTH, padding: 15, paddingTop: 10, paddingBottom: 10 }}
          itemStyle={{ height: 36 }}
          itemEnable={false}
          renderItem={({ title, start, end }) => {
            // Both ends must match exactly, so changing one day in a box also takes the mark off
            // the shortcut. The comparison is between strings, so both sides need the same date
            // format.
            const chosen = start === dateStart && end === dateEnd;
            // The grid's own presses are turned off, so the chip handles the tap. Tapping the
            // shortcut that is already chosen reports nothing.
            return (
              <Chip
                isCell
                text={title}
                chosen={chosen}
                onPress={() => chosen || onDateSelectChanged({ start, end })}
              />
            );
          }}
        />
      )}
      <View style={styles.range}>
        <DateBox
          label="开始日期"
          date={dateStart}
          onPick={(start) => onDateSelectChanged({ start, end: dateEnd ?? "" })}
        />
        <Text style={styles.dash}>—</Text>
        <DateBox
          label="结束日期"
          date={dateEnd}
          onPick={(end) => onDateSelectChanged({ start: dateStart ?? "", end })}
        />
      </View>
    </>
  );
}

/**
 * `date` may be undefined or empty, and both show an empty box.
 */
interface DateBoxProps {
  label: string;
  date: string | undefined;
  onPick: (date: string) => void;
}

/**
 * If the picker returns no day, as after clearing, `picked &&` passes the empty value on instead
 * of formatting it. The caller then keeps the other end of the range.
 */
function DateBox({ label, date, onPick }: DateBoxProps) {
  return (
    <DatePicker
      title={label}
      mode="date"
      showClear
      minDate={EARLIEST}
      value={parseDay(date)}
      onOk={(picked) => onPick(picked && dateUtils.dateStr(picked))}
    >
      <Box label={label} date={date} />
    </DatePicker>
  );
}

/**
 * `DateBox` passes no `onClick`: the handler has to come from the `DatePicker` around this box, so
 * the prop must keep its name and reach the `Pressable`. The text drops the first five characters,
 * so a day written as YYYY-MM-DD shows as MM-DD, while the accessible label keeps the year.
 */
function Box({ label, date, onClick }: Omit<DateBoxProps, "onPick"> & { onClick?: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={date ? `${label} ${date}` : label}
      hitSlop={5}
      style={styles.box}
      onPress={onClick}
    >
      <Text style={styles.date}>{date ? date.slice(5) : ""}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  range: { flexDirection: "row", alignItems: "center", paddingHorizontal: 15, paddingBottom: 12 },
  dash: { marginHorizontal: 10, color: colors.fontGray },
  box: {
    width: 106,
    height: 34,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 6,
    backgroundColor: colors.bgF7,
  },
  date: { fontSize: 14, color: colors.fontBase },
});
