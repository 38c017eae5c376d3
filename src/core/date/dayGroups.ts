import { formatDisplayDateTxt } from "./labels";

export interface DateGroup<T> {
  /** The first row's. */
  id: unknown;
  dateTitle: string;
  list: T[];
}

/** Rows by the name of their day, in the order in which the days first occur. */
export function getGroupedData<T extends object>(rows: T[], field = "followDate"): DateGroup<T>[] {
  const groups = new Map<string, DateGroup<T>>();
  for (const row of rows) {
    const fields = row as Record<string, unknown>;
    const dateTitle = formatDisplayDateTxt(fields[field] as string);
    const group = groups.get(dateTitle) ?? { id: fields.id, dateTitle, list: [] };
    group.list.push(row);
    groups.set(dateTitle, group);
  }
  return [...groups.values()];
}
