/*
 * Lets the user choose a period and reports each choice to the owner. The title row changes the
 * mode, a strip picks a period of that mode, and in the free mode a calendar panel supplies the
 * two days. All three end in `report`, which updates the local period and then calls
 * `dateDidChanged`. A new `dateParam` from the owner replaces the local period.
 */
import { type ReactNode, useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "../Text";
import { theme } from "../theme";
import { CalendarDaysStrip } from "./CalendarDaysStrip";
import { CalendarMonthStrip } from "./CalendarMonthStrip";
import { CalendarWeekStrip } from "./CalendarWeekStrip";
import { CalendarYearStrip } from "./CalendarYearStrip";
import { changeMode, type PeriodReport, periodText } from "./dateChoice";
import { PeriodDate } from "./PeriodDate";
import { DateChooseMode } from "./period";
import { TopTitleView } from "./TopTitleView";
import type { StripProps } from "./useStrip";

export { DateChooseMode };

interface DateChooseViewProps {
  /** The current period: the owner passes back the last report. */
  dateParam: PeriodReport;
  dateDidChanged: (report: PeriodReport) => void;
  /** False: only the title row. */
  isSelectable?: boolean;
  hideModeOptions?: boolean;
  /**
   * Removes the title row, but `extraView` is still drawn in its place.
   */
  hideTopView?: boolean;
  extraView?: ReactNode;
  topTitleStyle?: StyleProp<ViewStyle>;
  PeriodDateValueStyle?: StyleProp<ViewStyle>;
}

/** Chooses a day, week, month, year or free range for a report. */
export function DateChooseView(props: DateChooseViewProps) {
  const { dateParam, dateDidChanged, isSelectable = true } = props;
  // A local copy shows a choice without waiting for the owner to pass the report back.
  const [period, setPeriod] = useState(dateParam);
  const [given, setGiven] = useState(dateParam);
  const [showCalendar, setShowCalendar] = useState(false);
  // React allows a component to set its own state while rendering and renders it again before its
  // children. The comparison is by reference: an equal but newly built object also replaces the
  // local period, so the owner should keep the same object until the period changes.
  if (dateParam !== given) {
    setGiven(dateParam);
    setPeriod(dateParam);
  }
  const report = (next: PeriodReport) => {
    setPeriod(next);
    dateDidChanged(next);
  };

  const { mode } = period;
  const dateShow = periodText(period);
  return (
    <View>
      {props.hideTopView ? (
        props.extraView
      ) : (
        <TopTitleView
          mode={mode}
          dateShow={dateShow}
          hideModeOptions={props.hideModeOptions}
          extraView={props.extraView}
          containerStyle={props.topTitleStyle}
          onCalenderMode={(next) => {
            // `changeMode` gets only the mode and knows nothing of the chosen period, so pressing
            // the current mode again must not reach it.
            if (next === mode) return;
            // Entering the free mode opens the calendar at once. Any other mode closes it.
            setShowCalendar(next === DateChooseMode.other);
            report(changeMode(next));
          }}
        />
      )}
      {isSelectable && (
        <Strip
          key={mode}
          mode={mode}
          dateShow={dateShow}
          page={period.page}
          currentOffset={period.offset}
          onDateSelect={(startDate, endDate, offset, page) =>
            report({ mode, startDate, endDate, offset, page })
          }
        />
      )}
      {isSelectable && mode === DateChooseMode.other && (
        <>
          <FreeRange {...period} onPress={() => setShowCalendar(!showCalendar)} />
          <PeriodDate
            visible={showCalendar}
            style={[styles.calendar, props.PeriodDateValueStyle]}
            onCancel={() => setShowCalendar(false)}
            onConfirm={(_, startDate, endDate) => {
              setShowCalendar(false);
              // Without `offset` and `page`, because those count fixed periods and a free range is
              // not one of them.
              report({ mode, startDate, endDate });
            }}
          />
        </>
      )}
    </View>
  );
}

function Strip({
  mode,
  dateShow,
  ...strip
}: StripProps & { mode: DateChooseMode; dateShow: string }) {
  switch (mode) {
    case DateChooseMode.day:
      return <CalendarDaysStrip {...strip} dateShow={dateShow} />;
    case DateChooseMode.week:
      return <CalendarWeekStrip {...strip} />;
    case DateChooseMode.month:
      return <CalendarMonthStrip {...strip} />;
    case DateChooseMode.year:
      return <CalendarYearStrip {...strip} />;
    // The free mode has no periods to page through. `FreeRange` and the calendar take the place of
    // a strip.
    default:
      return null;
  }
}

/**
 * Shortens the years to two digits: "2024-03-04" becomes "24-03-04".
 */
const FreeRange = ({ startDate, endDate, onPress }: PeriodReport & { onPress: () => void }) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.range, pressed && styles.pressed]}
    onPress={onPress}
  >
    <Text style={styles.rangeText}>
      {startDate.slice(2)}~{endDate.slice(2)}
    </Text>
  </Pressable>
);

/**
 * `calendar` overrides the panel's own height of 100%, so that the panel is as high as its content
 * here.
 */
const styles = StyleSheet.create({
  range: {
    height: 60,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.surface,
  },
  calendar: { height: "auto" },
  rangeText: { fontSize: theme.font.body, color: theme.color.text },
  pressed: { opacity: 0.5 },
});
