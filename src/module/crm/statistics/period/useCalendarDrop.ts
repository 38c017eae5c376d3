import { useCallback, useRef, useState } from "react";
import type { View } from "react-native";
import type { RowPlace } from "./CalendarDrop";

/** Opens a `CalendarDrop` under the view that gets `row` as its ref; `under` is set while it is open. */
export function useCalendarDrop() {
  const row = useRef<View>(null);
  const [under, setUnder] = useState<RowPlace>();
  const open = () =>
    row.current?.measureInWindow((_left, top, _width, height) =>
      setUnder({ top, bottom: top + height }),
    );
  return { row, under, open, close: useCallback(() => setUnder(undefined), []) };
}
