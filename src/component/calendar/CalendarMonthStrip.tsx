/*
 * Sets up `ThreeItemStrip` for months, labelling "2024-03-01" as "2024-03". The fixed props follow
 * the spread, so they win over props of the same name.
 */
import { DateChooseMode } from "./period";
import { ThreeItemStrip } from "./ThreeItemStrip";
import type { StripProps } from "./useStrip";

interface CalendarMonthStripProps extends StripProps {
  /** "transparent": white on the picture behind it. */
  theme?: "default" | "transparent";
}

export const CalendarMonthStrip = ({ theme, ...props }: CalendarMonthStripProps) => (
  <ThreeItemStrip
    {...props}
    mode={DateChooseMode.month}
    label={({ startDate }) => startDate.slice(0, 7)}
    pillWidth={88}
    faded={0.8}
    transparent={theme === "transparent"}
  />
);
