import { useCallback, useRef, useState } from "react";
import type { Sort } from "./sort";
import {
  EMPTY_TABLE,
  type Line,
  type TableState,
  withAnswer,
  withGiven,
  withSort,
  withUnfolding,
} from "./tableState";
import type { TableRow } from "./types";

/** The order of a table's rows, and which of them are unfolded. */
export function useTableState(given: Parameters<typeof withGiven>[1]) {
  const [held, setHeld] = useState(() => withGiven(EMPTY_TABLE, given));
  // Updated during the render, so that new rows are never shown unsorted first.
  const state = withGiven(held, given);
  if (state !== held) setHeld(state);

  /** Updated before the next render: the second press of a double tap finds the row loading. */
  const newest = useRef(state);
  newest.current = state;

  const toggle = useCallback(
    async ({ record }: Line, fetchSubRows: () => Promise<readonly TableRow[] | undefined>) => {
      const unfolding = newest.current.unfolded.get(record);
      if (unfolding && "request" in unfolding) return;
      const request = {};
      const pressed = (now: TableState) =>
        withUnfolding(now, record, unfolding ? undefined : { request });
      newest.current = pressed(newest.current);
      setHeld(pressed);
      if (unfolding) return;
      // The caller tells the user of a failure.
      const subRows = await fetchSubRows().then(
        (rows) => rows ?? [],
        () => undefined,
      );
      setHeld((now) => withAnswer(now, record, request, subRows));
    },
    [],
  );

  return { state, toggle, sortBy: (sort: Sort) => setHeld((now) => withSort(now, sort)) };
}
