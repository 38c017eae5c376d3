import type { TaskRow } from "../api";

export type Progress = Pick<TaskRow, "finishItemNum" | "itemNum">;

export interface TaskGroup {
  title: string;
  rows: TaskRow[];
}

/** One card for each type of task, in the order in which the types first occur. */
export function formatTaskData(rows: TaskRow[]): TaskGroup[] {
  const types = new Set(rows.map(({ taskType }) => taskType));
  return [...types].map((title) => ({ title, rows: rows.filter((row) => row.taskType === title) }));
}

export const progressOf = (rows: TaskRow[]): Progress => ({
  finishItemNum: rows.reduce((sum, row) => sum + row.finishItemNum, 0),
  itemNum: rows.reduce((sum, row) => sum + row.itemNum, 0),
});

/** Multiplied first: 29 / 100 * 100 is a little less than 29. */
export const percentDone = ({ finishItemNum, itemNum }: Progress): number =>
  itemNum === 0 ? 0 : Math.floor((finishItemNum * 100) / itemNum);

export const isDone = ({ finishItemNum, itemNum }: Progress): boolean => finishItemNum >= itemNum;
