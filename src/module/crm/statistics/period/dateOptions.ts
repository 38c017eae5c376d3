import { DateChooseMode, type Period, periodAt } from "@/component/calendar/period";
import { dateUtils } from "@/core/date/dateUtils";
import { asText, isRecord } from "@/core/reading/answer";
import { EDateKeys } from "../enums";

/** A period of the dashboard. One from the calendar has nothing but its dates. */
export interface IDateTabItem extends Period {
  key?: EDateKeys;
  label?: string;
}

type DateOption = Required<IDateTabItem>;

/** 本日. A function, since work phones run for days: call it when a screen or a store is made. */
export const defaultDateOption = (): DateOption => ({
  key: EDateKeys.Today,
  label: "本日",
  ...periodAt(DateChooseMode.day, 0),
});

export const getDateOptions = (): [DateOption, DateOption, DateOption, DateOption] => [
  { key: EDateKeys.ThisYear, label: "本年", ...periodAt(DateChooseMode.year, 0) },
  { key: EDateKeys.ThisMonth, label: "本月", ...periodAt(DateChooseMode.month, 0) },
  { key: EDateKeys.ThisWeek, label: "本周", ...periodAt(DateChooseMode.week, 0) },
  defaultDateOption(),
];

/** The part of an item that goes into a request. */
export const getDataRange = ({ startDate, endDate }: Period): Period => ({ startDate, endDate });

export const createdIn = ({ startDate, endDate }: Period) => ({
  createdDateBegin: startDate,
  createdDateEnd: endDate,
});

/** Reads a route's parameter: a named period, computed for today, or else any two dates. */
export function asDateItem(value: unknown): IDateTabItem | undefined {
  if (!isRecord(value)) return undefined;
  const option = getDateOptions().find(({ key }) => key === value.key);
  if (option) return option;
  const startDate = dateUtils.dateStr(asText(value.startDate));
  const endDate = dateUtils.dateStr(asText(value.endDate));
  return startDate && endDate ? { startDate, endDate } : undefined;
}
