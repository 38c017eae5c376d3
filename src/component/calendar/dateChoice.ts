import { getWeek } from "@/core/date/labels";
import { DateChooseMode, type Period, periodAt } from "./period";

/** What a date chooser reports to its owner, which keeps it and passes it back. */
export interface PeriodReport extends Period {
  mode: DateChooseMode;
  /** Distance from the current period, and the strip's page; a picked range has neither. */
  offset?: number;
  page?: number;
  /** The chooser has just switched to a free range and opens its calendar. */
  showCalendar?: boolean;
}

export const MODE_LABELS = ["按天", "按周", "按月", "按年", "自定义"] as const;

/** The report after a change of mode: the new mode's current period. */
export function changeMode(mode: DateChooseMode): PeriodReport {
  const free = mode === DateChooseMode.other;
  const period = periodAt(free ? DateChooseMode.day : mode, 0);
  return { ...period, mode, showCalendar: free, offset: 0, page: 0 };
}

const short = (day: string) => day.slice(2);
/** The chosen period as the title row writes it. */
export function periodText({ mode, startDate, endDate }: PeriodReport): string {
  switch (mode) {
    case DateChooseMode.day:
      return `${short(startDate)} ${getWeek(startDate)}`;
    case DateChooseMode.month:
      return startDate.slice(0, 7);
    case DateChooseMode.year:
      return startDate.slice(0, 4);
    default:
      return `${short(startDate)} ～ ${short(endDate)}`;
  }
}
