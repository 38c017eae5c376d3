import { useMemo } from "react";
import type { Period } from "@/component/calendar/period";
import type { Columns } from "@/component/table/types";
import { RefreshState } from "@/core/list/refreshState";

interface LoadState {
  isLoading: boolean;
  hasFailed: boolean;
}

/** A table's rows; while it has none, also its loading or failed state. */
export function rowsOrState<Row>(
  { isLoading, hasFailed }: LoadState,
  rows: readonly Row[] | undefined,
  retry: () => void,
) {
  const dataSource = rows ?? [];
  if (dataSource.length > 0 || !(isLoading || hasFailed)) return { dataSource };
  const refreshState = isLoading ? RefreshState.Waiting : RefreshState.Failure;
  return { dataSource, refreshState, onHeaderRefresh: retry };
}

/**
 * Returns the same list while the period and the header's texts stay the same: a new list would
 * reset the user's sort and fold the open rows.
 */
export function useSteadyColumns<Row>(
  columns: Columns<Row>,
  { startDate, endDate }: Period,
): Columns<Row> {
  const texts = columns.map(({ key, label, value }) => [key, label, value]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts stand for the list
  return useMemo(() => columns, [JSON.stringify(texts), startDate, endDate]);
}
