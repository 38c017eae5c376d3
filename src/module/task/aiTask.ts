import type { AI_TASK_CATEGORIES } from "@/session/api/taskContract";

export type AiTaskCategory = (typeof AI_TASK_CATEGORIES)[number];

/**
 * A task as the server sent it: a row of the AI task list, or the `card` of a plan item. Any field
 * can be missing or of the wrong kind, so whoever needs one reads it with a check.
 */
export type AiTask = Readonly<Partial<Record<TaskField, unknown>>>;

type TaskField =
  // Its ids, kind and version.
  | "id"
  | "opportunityId"
  | "taskRef"
  | "planTaskRef"
  | "__purchaseListKey"
  | "category"
  | "generationMode"
  | "snapshotVersion"
  | "visibleVersion"
  // For its card.
  | "taskType"
  | "subType"
  | "status"
  | "avatar"
  | "nickname"
  | "wxAccount"
  | "mobile"
  | "wxContactId"
  | "wxUserId"
  | "wechatNickname"
  | "tagText"
  | "preferenceTags"
  | "taskReason"
  | "taskTitle"
  | "purchaseFollowup"
  | "bizData";

/** A visit after a purchase, asked for by a plan rule. A visit record completes it, not a press. */
export const isRuleTask = (task: AiTask): boolean => task.generationMode === "RULE";
