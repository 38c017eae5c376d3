import { Wheel, WheelColumn } from "../wheel/WheelColumn";
import { dayColumns, timeColumns, withinRange, withPart } from "./dateParts";

interface DateWheelProps {
  date: Date;
  mode: "date" | "time";
  min: Date;
  max: Date;
  onChange: (date: Date) => void;
}

export function DateWheel({ date, mode, min, max, onChange }: DateWheelProps) {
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
            const changed = withPart(date, part, turned);
            onChange(mode === "time" ? changed : withinRange(changed, min, max));
          }}
        />
      ))}
    </Wheel>
  );
}
