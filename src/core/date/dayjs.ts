import library, { type ConfigType, type Dayjs } from "dayjs";
import chinese from "dayjs/locale/zh-cn";
import { isoTime } from "./parse";

// A week runs from Monday to Sunday.
library.locale(chinese);

/**
 * Parses ISO 8601 strings itself: the library leaves those with a zone to the JavaScript engine,
 * and the phone's engine can't parse all of them.
 */
export function dayjs(value?: ConfigType): Dayjs {
  const time = typeof value === "string" ? isoTime(value) : Number.NaN;
  return library(Number.isNaN(time) ? value : time);
}

/** A date, milliseconds since 1970, or an ISO 8601 string, which without a zone is local. */
export type DateValue = string | number | Date | null | undefined;

export const kDayFormatter = "YYYY-MM-DD";
export const kDayFormatterHm = "YYYY-MM-DD HH:mm";

/** The formatted date; empty if it is missing or can't be read. */
export function inPattern(value: ConfigType, pattern: string): string {
  const date = dayjs(value);
  return value && date.isValid() ? date.format(pattern) : "";
}
