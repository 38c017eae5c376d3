/*
 * Builds the period tabs with their first and last dates. The dates are worked out at the call, so
 * a list kept past midnight still describes the day before.
 */
import { dateUtils } from "@/core/date/dateUtils";

export interface PeriodTab {
  /**
   * Counts from 1, one more than the tab's place in the list.
   */
  key: number;
  item: { title: string; createdDateBegin: string; createdDateEnd: string };
}

const tab = (key: number, title: string, begin: string, end: string): PeriodTab => ({
  key,
  item: { title, createdDateBegin: begin, createdDateEnd: end },
});

/** The periods that today lies in. */
export const periodTabs = (): PeriodTab[] => [
  tab(1, "本日", dateUtils.currentDate(), dateUtils.currentDate()),
  tab(2, "本周", dateUtils.weekStartDate(), dateUtils.weekEndDate()),
  tab(3, "本月", dateUtils.monthStartDate(), dateUtils.monthEndDate()),
  tab(4, "本年", dateUtils.yearStartDate(), dateUtils.yearEndDate()),
];
