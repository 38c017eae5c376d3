import { useRef } from "react";
import { Wheel, WheelColumn } from "../wheel/WheelColumn";
import { dayColumns, timeColumns, withinRange, withPart } from "./dateParts";

interface DateWheelProps {
  date: Date;
  mode: "date" | "time";
  min: Date;
  max: Date;
  /** What the date is for, if the same wheel serves several. */
  subject?: string;
  onChange: (date: Date) => void;
}

export function DateWheel({ date, mode, min, max, subject, onChange }: DateWheelProps) {
  /** The day that was chosen, and the date that the wheel made of it in a shorter month. */
  const last = useRef({ subject, day: date.getDate(), shown: date });
  const columns = mode === "time" ? timeColumns(date) : dayColumns(date, min, max);
  return (
    <Wheel>
      {columns.map(({ part, label, options, value }) => (
        <WheelColumn
          key={part}
          label={label}
          options={options}
          value={value}
          onChange={(turned) => {
            const isOwn =
              last.current.subject === subject &&
              last.current.shown.toDateString() === date.toDateString();
            const day = isOwn ? last.current.day : date.getDate();
            const changed = withPart(date, part, turned, day);
            const shown = mode === "time" ? changed : withinRange(changed, min, max);
            last.current = { subject, day: part === "day" ? turned : day, shown };
            onChange(shown);
          }}
        />
      ))}
    </Wheel>
  );
}
