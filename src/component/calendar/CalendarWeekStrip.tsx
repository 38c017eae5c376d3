/*
 * Sets up `ThreeItemStrip` for weeks, with a wider pill than months and years because the label
 * holds two dates.
 */
import type { StyleProp, TextStyle } from "react-native";
import { DateChooseMode } from "./period";
import { ThreeItemStrip } from "./ThreeItemStrip";
import type { StripItem, StripProps } from "./useStrip";

interface CalendarWeekStripProps extends StripProps {
  textStyle?: StyleProp<TextStyle>;
}

export const CalendarWeekStrip = (props: CalendarWeekStripProps) => (
  <ThreeItemStrip
    {...props}
    mode={DateChooseMode.week}
    label={mondayToSunday}
    pillWidth={106}
    faded={0.7}
  />
);

/**
 * Leaves out the years: "2024-03-04" and "2024-03-10" become "03-04~03-10".
 */
const mondayToSunday = ({ startDate, endDate }: StripItem) =>
  `${startDate.slice(5)}~${endDate.slice(5)}`;
