/*
 * Shows the calendar components with just enough state to work them. The chosen period goes into
 * DateChooseView and comes back through its change callback, while PeriodDate is opened and closed
 * by a flag held here.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CalendarMonthStrip } from "@/component/calendar/CalendarMonthStrip";
import { DateChooseMode, DateChooseView } from "@/component/calendar/DateChooseView";
import { changeMode } from "@/component/calendar/dateChoice";
import { PeriodDate } from "@/component/calendar/PeriodDate";
import { toast } from "@/core/look/toast";
import { Action, Example } from "../Example";

export function Calendars() {
  const [open, setOpen] = useState(false);
  // The initial period is given as a function, so it is worked out on the first render only.
  const [period, setPeriod] = useState(() => changeMode(DateChooseMode.day));
  return (
    <>
      <View style={styles.dark}>
        <CalendarMonthStrip theme="transparent" />
      </View>
      <Example title="DateChooseView">
        <DateChooseView dateParam={period} dateDidChanged={setPeriod} />
      </Example>
      <Example title="PeriodDate">
        <Action label={open ? "收起日历" : "选择日期"} onPress={() => setOpen(!open)} />
        <View style={open && styles.calendar}>
          <PeriodDate
            visible={open}
            onCancel={() => setOpen(false)}
            onConfirm={(text) => {
              // `visible` follows this state, so confirming must clear it just as cancelling does.
              // The box around the calendar loses its fixed height in the same step.
              setOpen(false);
              toast.show(text);
            }}
          />
        </View>
      </Example>
    </>
  );
}

const styles = StyleSheet.create({
  dark: { marginBottom: 16, backgroundColor: "#2C5DE8" },
  calendar: { height: 460 },
});
