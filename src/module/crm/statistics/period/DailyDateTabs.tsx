/*
 * Lets the user pick a named period or a free range and reports it through `onChange`. The current
 * item is the component's own state: a pressed segment and a confirmed calendar both go through
 * `choose`, while a changed `dateTab` sets the state without calling `onChange`. A range from the
 * calendar has no `key`, so then no segment is active and only the button shows the dates.
 */
import { useEffect, useRef, useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { dateUtils } from "@/core/date/dateUtils";
import type { EDateKeys } from "../enums";
import { CalendarDrop } from "./CalendarDrop";
import { defaultDateOption, getDateOptions, type IDateTabItem } from "./dateOptions";
import { SEGMENT_HEIGHT, SEGMENT_REACH, Segments } from "./Segments";
import { type DateTabTheme, DateTabThemeColor } from "./themes";
import { useCalendarDrop } from "./useCalendarDrop";

interface DailyDateTabsProps {
  theme?: DateTabTheme;
  /** Becomes the current item whenever it changes. */
  dateTab?: IDateTabItem;
  defaultTab?: IDateTabItem;
  onChange: (item: IDateTabItem) => void;
  style?: StyleProp<ViewStyle>;
  /** Of the calendar. */
  periodStyle?: StyleProp<ViewStyle>;
}

/** The dashboard's periods, and a button for any other. */
export function DailyDateTabs({ theme: look = "dark", dateTab, ...props }: DailyDateTabsProps) {
  // `defaultTab` wins over `dateTab` here, and it is read only once: changing it later has no
  // effect.
  const [current, setCurrent] = useState<IDateTabItem>(
    () => props.defaultTab ?? dateTab ?? defaultDateOption(),
  );
  // The `dateTab` of the last effect run. Without it the effect after the first render would
  // replace `defaultTab` with `dateTab`. Items are compared by identity, so a caller that builds a
  // new object at each render would undo the user's choice.
  const followed = useRef(dateTab);
  useEffect(() => {
    if (dateTab && dateTab !== followed.current) setCurrent(dateTab);
    // An undefined `dateTab` is remembered too, so passing the same item again after a gap counts
    // as a change.
    followed.current = dateTab;
  }, [dateTab]);

  const { row, under: calendarUnder, open, close } = useCalendarDrop();

  const choose = (item: IDateTabItem) => {
    setCurrent(item);
    // This matters for the segments as well, since they can be pressed while the calendar is open.
    close();
    props.onChange(item);
  };
  // The row may have been rendered yesterday, so the dates are computed anew.
  const pressTab = (key: EDateKeys) =>
    choose(getDateOptions().find((option) => option.key === key) ?? defaultDateOption());

  const color = DateTabThemeColor[look];
  // 2024-05-01 and 2024-05-31 become "24-05-01～24-05-31".
  const dates = [current.startDate, current.endDate]
    .map((date) => dateUtils.formatDataWith(date))
    .join("～");
  // `collapsable={false}` keeps Android from flattening the outer view away; it has to exist
  // natively to be measured for the calendar's place.
  return (
    <View ref={row} collapsable={false} style={[styles.row, props.style]}>
      <Segments
        items={getDateOptions()}
        active={current.key}
        look={look}
        onPress={pressTab}
        style={styles.tabs}
      />
      <Pressable
        role="button"
        aria-label={`选择日期 ${dates}`}
        aria-expanded={calendarUnder !== undefined}
        style={SEGMENT_REACH}
        onPress={calendarUnder ? close : open}
      >
        <View
          style={[
            styles.dates,
            { borderColor: color.tabBorderColor, backgroundColor: color.dateBackgroundColor },
          ]}
        >
          <Text style={[styles.text, { color: color.dateTextColor }]}>{dates}</Text>
          <Icon name={color.imgSource} size={8} color={color.dateTextColor} />
        </View>
      </Pressable>
      {calendarUnder && (
        <CalendarDrop
          under={calendarUnder}
          style={props.periodStyle}
          onConfirm={choose}
          onClose={close}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: theme.space.s, flexDirection: "row", gap: theme.space.s },
  tabs: { flex: 1 },
  dates: {
    height: SEGMENT_HEIGHT,
    paddingHorizontal: theme.space.s,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.xs,
    borderWidth: 1,
    borderRadius: theme.radius.s,
  },
  text: { fontSize: theme.font.caption },
});
