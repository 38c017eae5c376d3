/*
 * Builds the preset date ranges and keeps those whose exact title is asked for; an unknown title
 * adds nothing.
 */
import { dateUtils } from "@/core/date/dateUtils";

export interface DateShortcut {
  title: string;
  start: string;
  end: string;
}

const DEFAULT_TITLES = ["今天", "昨天", "本月"];

/** The ranges on offer, by the phone's calendar, always in this order. */
export function dateShortcuts(titles = DEFAULT_TITLES): DateShortcut[] {
  // Computed on each call, so a list that is kept past midnight still holds the previous day's
  // dates.
  const today = dateUtils.currentDate();
  const yesterday = dateUtils.dateBefore(1);
  return [
    { title: "今天", start: today, end: today },
    { title: "昨天", start: yesterday, end: yesterday },
    { title: "近7天", start: dateUtils.dateBefore(7), end: today },
    { title: "本月", start: dateUtils.monthStartDate(), end: dateUtils.monthEndDate() },
    {
      title: "上月",
      start: dateUtils.monthStartDateBefore(1),
      end: dateUtils.monthEndDateBefore(1),
    },
  ].filter(({ title }) => titles.includes(title));
}
