/*
 * Connects a task list's type filter with the categories of the bar. One function turns the list's
 * current type and sub-type into a category key, and another builds the bar's options with counts
 * from the list's rows per type and sub-type. Boss options are built only in the unified mode, and
 * for them the current key is worked out first. The legacy tabs bypass the categories and follow
 * the server's rows.
 */
import {
  BOSS_SUMMARY_KEY,
  BOSS_TASK_TYPE,
  bossTypeKey,
  bossTypeOptions,
} from "../categories/bossTypes";
import {
  CATEGORIES,
  type Category,
  type CategoryOption,
  categoryOptions,
  INVITE_SUB_TYPE,
} from "../categories/categories";
import type { TaskListStore } from "./TaskListStore";

/** The key under which the category bar shows the list's filter. */
export function taskCategoryKey(list: TaskListStore): string {
  const { currentType: type, currentSubType: subType } = list;
  if (type === BOSS_TASK_TYPE) {
    if (subType) return bossTypeKey(subType);
    return list.namedBossTypes ? "all" : BOSS_SUMMARY_KEY;
  }
  // Both categories have the same task type, so the sub-type tells them apart; without the invite
  // sub-type it is a plain promise.
  if (type === "promise_followup") return subType === INVITE_SUB_TYPE ? "invite" : "promise";
  return CATEGORIES.find((category) => category.type === type)?.key ?? "all";
}

export function todayOptions(list: TaskListStore): CategoryOption[] {
  const { providerType, taskContract } = list.options;
  const isUnified = list.mode === "UNIFIED_V1";
  const options = categoryOptions({
    countOf: (category) => countOf(list, category),
    bossOptions: isUnified ? bossTypeOptions(list.subTypeCounts, taskCategoryKey(list)) : [],
    namedBossTypes: list.namedBossTypes,
  });
  const saysRepurchase = isUnified && providerType === "QNDA";
  // Only an explicit `false` hides the unreplied category; a missing contract or flag keeps it.
  return options
    .filter(({ key }) => key !== "unreplied" || taskContract?.unrepliedReminderEnabled !== false)
    .map((one) => (one.key === "repurchase" && saysRepurchase ? { ...one, title: "复购" } : one));
}

function countOf(list: TaskListStore, { type, subType }: Category): number {
  if (!type) return list.totalCount;
  const ofType = list.typeCounts.find(({ taskType }) => taskType === type)?.cnt ?? 0;
  if (!subType) return ofType;
  // The two categories with a sub-type share the promises: the invitations, and the rest.
  const invitations =
    list.subTypeCounts.find((row) => row.taskType === type && row.subType === INVITE_SUB_TYPE)
      ?.cnt ?? 0;
  // With 10 promises and 3 invitations the rest is 7. The two counts come from separate lists, so
  // if they disagree, say 2 and 3, the result is held at 0 instead of -1.
  return subType === INVITE_SUB_TYPE ? invitations : Math.max(0, ofType - invitations);
}

export const TRACKS = [
  { key: "unclosed", title: "未成交跟进" },
  { key: "bound", title: "成交经营" },
] as const;

/** In the legacy mode the server names the types, and orders them. */
export const legacyTypeTabs = (list: TaskListStore, arrears?: CategoryOption): CategoryOption[] => [
  { key: "all", title: "全部", count: list.totalCount },
  ...(arrears && list.currentTrack === "bound" ? [arrears] : []),
  ...list.typeCounts.flatMap(({ taskType: key, taskTypeName, cnt }) =>
    key ? { key, title: taskTypeName || key, count: cnt } : [],
  ),
];
