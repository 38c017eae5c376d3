/*
 * Sets up `ThreeItemStrip` for years, where the label is the first four characters of the start
 * date: "2024-01-01" becomes "2024".
 */
import type { StyleProp, TextStyle } from "react-native";
import { DateChooseMode } from "./period";
import { ThreeItemStrip } from "./ThreeItemStrip";
import type { StripProps } from "./useStrip";

interface CalendarYearStripProps extends StripProps {
  textStyle?: StyleProp<TextStyle>;
}

export const CalendarYearStrip = (props: CalendarYearStripProps) => (
  <ThreeItemStrip
    {...props}
    mode={DateChooseMode.year}
    label={({ startDate }) => startDate.slice(0, 4)}
    pillWidth={88}
    faded={0.7}
  />
);
