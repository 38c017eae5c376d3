import dayjs, { type ConfigType } from "dayjs";
import chinese from "dayjs/locale/zh-cn";

// A week runs from Monday to Sunday.
dayjs.locale(chinese);

export { dayjs };

/** A date, milliseconds since 1970, or a text in ISO 8601 form, which without a zone is local. */
export type DateValue = string | number | Date | null | undefined;

export const kDayFormatter = "YYYY-MM-DD";
export const kDayFormatterHm = "YYYY-MM-DD HH:mm";

/** The value in a pattern; empty for no value and for what can't be read. */
export function inPattern(value: ConfigType, pattern: string): string {
  const date = dayjs(value);
  return value && date.isValid() ? date.format(pattern) : "";
}
