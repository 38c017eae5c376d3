import { isFollowupDay } from "@/core/date/businessDay";
import { dateUtils } from "@/core/date/dateUtils";
import { asRecord, maybe, oneOf } from "@/core/reading/answer";
import { DateType, getDateRange } from "../statistics/period/dateRange";

/** Shown as this month if it has no `type`. */
export interface PaymentPeriod {
  receivePaymentTimeBegin: string;
  receivePaymentTimeEnd: string;
  type?: DateType | undefined;
}

const LONGEST_RANGE_DAYS = 366;
const DAILY = [DateType.Yesterday, DateType.Today, DateType.Custom];

/** Targets are monthly, so a single day or a custom range has none. */
export const isDaily = ({ type }: PaymentPeriod): boolean =>
  type !== undefined && DAILY.includes(type);

export const isWithinYear = (start: string, end: string): boolean =>
  dateUtils.daysBetween(start, end) <= LONGEST_RANGE_DAYS;

export const paymentDays = ({ receivePaymentTimeBegin, receivePaymentTimeEnd }: PaymentPeriod) => ({
  receivePaymentTimeBegin,
  receivePaymentTimeEnd,
});

const asDay = (value: unknown) => (isFollowupDay(value) ? value : undefined);
const readGiven = asRecord({
  receivePaymentTimeBegin: asDay,
  receivePaymentTimeEnd: asDay,
  type: maybe(oneOf(Object.values(DateType))),
});

/** A route's period: computed for today if it is named, else its dates, else this month. */
export function readPeriod(given: unknown): PaymentPeriod {
  const { receivePaymentTimeBegin: begin, receivePaymentTimeEnd: end, type } = readGiven(given);
  if (type && type !== DateType.Custom) return { ...paymentDays(getDateRange(type)), type };
  if (!begin || !end || begin > end) return paymentDays(getDateRange());
  return { receivePaymentTimeBegin: begin, receivePaymentTimeEnd: end, type };
}
