/*
 * Offers periods as segments and reports the dates of the pressed one. The selection is kept here
 * and follows `activeType` when that changes; if it becomes undefined, the last selection stays.
 */
import { useEffect, useState } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { DATE_TYPES, type DateRange, DateType, getDateRange } from "./dateRange";
import { Segments } from "./Segments";

interface DateTabsProps {
  dateTypes?: readonly DateType[];
  activeType?: DateType;
  onChange: (range: DateRange) => void;
  /** "自定义" has no dates: the caller opens its own calendar. */
  onPressCustom?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** The periods of the performance screens. */
export function DateTabs({ dateTypes = DATE_TYPES, activeType, ...props }: DateTabsProps) {
  const [active, setActive] = useState(activeType ?? DateType.ThisMonth);
  useEffect(() => {
    if (activeType) setActive(activeType);
  }, [activeType]);

  // The range is computed at the press and not taken from `items`, so a row rendered before
  // midnight still gives the new day's dates.
  const press = (type: DateType) => {
    setActive(type);
    if (type === DateType.Custom) props.onPressCustom?.();
    else props.onChange(getDateRange(type));
  };
  const items = dateTypes.map((key) => ({ key, label: getDateRange(key).label }));
  return (
    <Segments items={items} active={active} look="light" onPress={press} style={props.style} />
  );
}
