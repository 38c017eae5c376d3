/*
 * Shows a Gregorian date as linked wheels for its lunar year, month and day. The lunar path is
 * worked out from the `date` prop at each render and a turn is not stored here, so the parent has
 * to pass the changed date back in.
 */
import { useMemo } from "react";
import { Wheel, WheelColumn } from "../wheel/WheelColumn";
import { fromLunarPath, LunarItems, lunarText, toLunarPath, turnLunarPath } from "./lunar";

interface LunarWheelProps {
  date: Date;
  onChange: (date: Date, lunarText: string) => void;
}

/** The lunar tab of the date chooser, loaded when it is first shown. */
export default function LunarWheel({ date, onChange }: LunarWheelProps) {
  const years = useMemo(LunarItems, []);
  const path = toLunarPath(date);
  const months = years.find(({ value }) => value === path[0])?.children ?? [];
  const days = months.find(({ value }) => value === path[1])?.children ?? [];
  return (
    <Wheel>
      {[years, months, days].map((options, level) => (
        <WheelColumn
          key={LABELS[level]}
          label={LABELS[level] ?? ""}
          options={options}
          value={path[level]}
          onChange={(value) => {
            // `turnLunarPath` comes first because the turned year may lack the leap month, or the
            // turned month a 30th, and `fromLunarPath` needs a lunar date that exists.
            const changed = fromLunarPath(turnLunarPath(path, level, value));
            onChange(changed, lunarText(changed));
          }}
        />
      ))}
    </Wheel>
  );
}

const LABELS = ["农历年", "农历月", "农历日"];
