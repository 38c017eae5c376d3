/*
 * Turns the state of the plan's lists into the words and options on the screen. The empty-list
 * text and the check for a finished day share the same tests for loading and preparing, so they
 * agree on when a list is really empty. Category options are built from the counts in the lists,
 * while the follow-up lines depend on a single item. Nothing here keeps state.
 */
import {
  AI_TASK_EXCLUDE_INVITE_VISIT_SUBTYPE,
  taskPresentationMode,
} from "@/session/api/taskContract";
import { bossTypeOptions } from "../categories/bossTypes";
import { type Category, categoryOptions, INVITE_SUB_TYPE } from "../categories/categories";
import type { PlanLists } from "./PlanLists";
import type { PlanItem } from "./protocol/planItem";
import { formatPlanDate, formatPlanTime } from "./protocol/planTimes";

// What the plan's screen says about the state of its lists.

type Lists = Pick<
  PlanLists,
  "view" | "category" | "loading" | "error" | "data" | "today" | "isRenka"
>;

/** Also true after a completion dropped the load: `loading` is off, but no list has come. */
export const awaitsList = ({ loading, data, error }: Lists): boolean =>
  loading || (!data && !error);

const isPreparing = ({ view, today }: Lists) =>
  view === "today" && today?.batch?.status === "PARTIAL";

/**
 * Without a summary the comparison with 0 fails, so unknown counts never pass as a finished day. A
 * chosen category rules it out too.
 */
export const isTodayDone = (lists: Lists): boolean =>
  lists.view === "today" &&
  lists.category === "all" &&
  !awaitsList(lists) &&
  !lists.error &&
  lists.today?.summary?.pendingCount === 0 &&
  !isPreparing(lists);

/**
 * The first match wins, so the order matters: a failure hides loading, and loading hides every
 * statement about an empty list.
 */
export function emptyText(lists: Lists): string {
  const { view, category, error } = lists;
  if (error) return error;
  if (awaitsList(lists)) return "正在加载…";
  if (isPreparing(lists)) return "今日任务仍在准备，准备好后会显示在这里";
  if (isTodayDone(lists)) return "今日暂无安排";
  if (category === "all" && view === "other") return "暂无其他任务";
  if (category === "all" && view === "tracking" && !lists.isRenka) return "暂无往期跟踪";
  return "当前分类暂无事项";
}

/**
 * The summary comes first so that a failed reload doesn't hide a count already known.
 */
export function todayCaption({ today, error }: Lists): string {
  if (today?.summary) return `已跟进 ${today.summary.followedCount}`;
  if (error) return "今日安排加载失败，请重试";
  return today ? "统计信息暂不可用，任务可正常处理" : "正在读取今日安排";
}

export function planCategoryOptions(lists: PlanLists) {
  const { categoryCounts, namedBossTypes } = lists;
  const contract = lists.context?.taskContract;
  const isUnified = contract && taskPresentationMode(contract) === "UNIFIED_V1";
  // An option without a type takes the total as given; the others add up their matching rows.
  const countOf = ({ type, subType }: Category) =>
    type
      ? categoryCounts
          .filter((row) => row.taskType === type && fitsSubType(row.subType, subType))
          .reduce((sum, row) => sum + row.count, 0)
      : lists.categoryTotalCount;
  const bossOptions = isUnified ? bossTypeOptions(categoryCounts, lists.category) : [];
  return categoryOptions({ countOf, bossOptions, namedBossTypes });
}

/**
 * The excluding value has to be tested first, or it would be compared like an ordinary subtype. It
 * also admits rows without a subtype.
 */
function fitsSubType(own: string | undefined, wanted: string | undefined): boolean {
  if (wanted === AI_TASK_EXCLUDE_INVITE_VISIT_SUBTYPE) return own !== INVITE_SUB_TYPE;
  return !wanted || own === wanted;
}

const WAITING_FOR = new Map([
  ["WAIT_CUSTOMER", "等客户"],
  ["WAIT_WAREHOUSE", "等仓库"],
]);

/** How an item's follow-up stands: first the facts, then what calls for attention. */
export function followupLines({ followup }: PlanItem) {
  const { lastAction: last, waitingType, nextCheckAt, newProgress } = followup ?? {};
  // Drops whatever is missing, empty or false, so an item without a follow-up yields two empty
  // lists.
  const present = (lines: unknown[]) => lines.filter(Boolean).map(String);
  return {
    facts: present([
      last && `上次：${last.label || last.note || ""} ${formatPlanTime(last.occurredAt)}`,
      waitingType && `当前：${WAITING_FOR.get(waitingType) ?? "约好再联系"}`,
      nextCheckAt && `下次：${formatPlanDate(nextCheckAt)}`,
    ]),
    warnings: present([
      newProgress && `新进展：${newProgress}`,
      followup?.status === "ACTION_REQUIRED" && "需要继续处理",
      followup?.revalidationReason,
    ]),
  };
}
