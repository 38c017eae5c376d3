import { useLayoutEffect, useState } from "react";

/** What a sheet holds until "确定". It begins anew at each opening, and when `source` changes. */
export function useWorkingValue<Value>(visible: boolean, start: () => Value, source?: unknown) {
  const [value, setValue] = useState(start);
  // biome-ignore lint/correctness/useExhaustiveDependencies: `start` is new on each render
  useLayoutEffect(() => {
    if (visible) setValue(start());
  }, [visible, source]);
  return [value, setValue] as const;
}
