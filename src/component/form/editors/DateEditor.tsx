/*
 * Lets the user pick a day through a form line that opens the date chooser. A stored day before
 * today still appears on the line, but the chooser then starts from today.
 */
import { dateUtils } from "@/core/date/dateUtils";
import { DatePicker } from "../date/DatePicker";
import { parseDay } from "../date/dateParts";
import type { FormRowProps } from "../types";
import { SelectorLine } from "./SelectorLine";

/** A day from today on. */
export function DateEditor({ item, value, callBack }: FormRowProps) {
  const date = parseDay(String(value ?? ""));
  const today = new Date();
  // Midnight keeps the whole of today within the range, including a stored value of today, which
  // `parseDay` also puts at midnight.
  today.setHours(0, 0, 0, 0);
  return (
    <DatePicker
      title={item.title}
      mode="date"
      value={date}
      minDate={today}
      onOk={(picked) => {
        const day = dateUtils.dateStr(picked);
        callBack(item.key, day, day);
      }}
    >
      <SelectorLine
        title={item.title}
        text={date && dateUtils.dateStr(date, "YY-MM-DD")}
        placeholder={item.placeholder}
        arrowImage={item.arrowImage}
      />
    </DatePicker>
  );
}
