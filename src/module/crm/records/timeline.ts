/*
 * Turns records grouped by day into one flat list, each day's header directly before its records,
 * and gives the entries keys for rendering.
 */
import type { DateGroup } from "@/core/date/dayGroups";
import type { FollowRecord } from "./followRecord";

export type TimelineEntry =
  { type: "header"; dateTitle: string } | { type: "item"; data: FollowRecord };

/** The days as one list, and where their headers stand in it. */
export function flattenDataAndIndices(days: DateGroup<FollowRecord>[]) {
  const entries: TimelineEntry[] = [];
  const headerIndices: number[] = [];
  for (const { dateTitle, list } of days) {
    // Taken before the push, so it is the header's own position: days with 2 and 1 records give 0
    // and 3.
    headerIndices.push(entries.length);
    entries.push({ type: "header", dateTitle });
    for (const data of list) entries.push({ type: "item", data });
  }
  return { entries, headerIndices };
}

/**
 * The position keeps keys distinct even if two entries share an id.
 */
export const keyOfEntry = (entry: TimelineEntry, position: number): string =>
  entry.type === "header" ? `header-${position}` : `record-${entry.data.id}-${position}`;
