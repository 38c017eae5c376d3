import { type AiTaskContract, taskPresentationMode } from "@/session/api/taskContract";

// Tasks that the employee's boss arranged. They stand in one summary category, or in one named
// category for each sub-type that the boss made.

export const BOSS_TASK_TYPE = "boss_assigned_followup";
export const BOSS_SUMMARY_KEY = "bossAssigned";
export const BOSS_SUMMARY_NAME = "老板安排";

const PREFIX = `${BOSS_SUMMARY_KEY}:`;

export const bossTypeKey = (subType: string): string => PREFIX + subType;
export const isBossTypeKey = (key: string): boolean => key.startsWith(PREFIX) && key !== PREFIX;
export const bossTypeName = (key: string): string => key.slice(PREFIX.length);

export const isBossSummaryName = (name: string | null | undefined): boolean =>
  ["", BOSS_SUMMARY_NAME].includes(name?.trim() ?? "");

export const isBossSummaryKey = (key: string): boolean =>
  key === BOSS_SUMMARY_KEY || (isBossTypeKey(key) && isBossSummaryName(bossTypeName(key)));

/** The task list counts in `cnt`, the task plan in `count`. */
interface CountRow {
  taskType?: string | null;
  subType?: string | null;
  cnt?: number | null;
  count?: number | null;
}

/** One option for each name. The selected one stays offered when its last task has gone. */
export function bossTypeOptions(rows: readonly CountRow[], selectedKey: string) {
  const totals = new Map<string, number>();
  for (const row of rows) {
    const name = row.subType?.trim() ?? "";
    if (row.taskType !== BOSS_TASK_TYPE || isBossSummaryName(name)) continue;
    totals.set(name, (totals.get(name) ?? 0) + (("count" in row ? row.count : row.cnt) ?? 0));
  }
  const isNamed = isBossTypeKey(selectedKey) && !isBossSummaryKey(selectedKey);
  if (isNamed && !totals.has(bossTypeName(selectedKey))) totals.set(bossTypeName(selectedKey), 0);
  return Array.from(totals, ([name, count]) => ({ key: bossTypeKey(name), title: name, count }));
}

/** Whether the named categories stand in place of the summary. */
export const usesNamedBossTypes = (
  providerType: string | null | undefined,
  contract: AiTaskContract | null | undefined,
): boolean =>
  providerType === "QNDA" &&
  !!contract &&
  contract.taskCategoryProfile !== "RENKA_V1" &&
  taskPresentationMode(contract) === "UNIFIED_V1";
