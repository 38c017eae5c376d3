import { useMemo } from "react";
import type { Period } from "@/component/calendar/period";
import type { Columns } from "@/component/table/types";
import { RefreshState } from "@/core/list/refreshState";

interface LoadState {
  isLoading: boolean;
  hasFailed: boolean;
}

/** A table's rows, and what it says in their place while they load or after that has failed. */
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
 * The same list for as long as the period and the header's texts stay the same: another list would
 * undo the user's sort and fold the open rows.
 */
export function useSteadyColumns<Row>(
  columns: Columns<Row>,
  { startDate, endDate }: Period,
): Columns<Row> {
  const texts = columns.map(({ key, label, value }) => [key, label, value]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts stand for the list
  return useMemo(() => columns, [JSON.stringify(texts), startDate, endDate]);
}
