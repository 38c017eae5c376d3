import { AI_TASK_EXCLUDE_INVITE_VISIT_SUBTYPE } from "@/session/api/taskContract";
import type { AiTaskCategory } from "../aiTask";
import {
  BOSS_SUMMARY_KEY,
  BOSS_SUMMARY_NAME,
  BOSS_TASK_TYPE,
  bossTypeName,
  isBossTypeKey,
} from "./bossTypes";
import { hasRenkaFilter, RENKA_FILTERS } from "./renkaCategories";

// The categories of both task views: what each is called, and what it asks the server for.

export const PURCHASE_ORDER_TYPE = "customer_purchase_order";
export const INVITE_SUB_TYPE = "邀约到店";
export const ARREARS_KEY = "arrears";

/** Without a type: all tasks. */
export interface CategoryFilter {
  type?: string;
  subType?: string;
}

export interface Category extends CategoryFilter {
  key: string;
  title: string;
  /** The category of these tasks in the server's daily snapshot. */
  snapshot?: AiTaskCategory;
  /** Replaces "标记完成" and "已完成" on the button, and stands in the toast after it. */
  completionWord?: string;
}

export const CATEGORIES: readonly Category[] = [
  { key: "all", title: "全部" },
  { key: BOSS_SUMMARY_KEY, title: BOSS_SUMMARY_NAME, type: BOSS_TASK_TYPE },
  {
    key: "invite",
    title: "邀约客户",
    type: "promise_followup",
    subType: INVITE_SUB_TYPE,
    snapshot: "FULFILLMENT",
  },
  {
    key: "purchaseOrder",
    title: "拿货开单",
    type: PURCHASE_ORDER_TYPE,
    snapshot: "FULFILLMENT",
    completionWord: "已开单",
  },
  { key: "unreplied", title: "未回复", type: "unreplied_reminder", snapshot: "FULFILLMENT" },
  {
    key: "promise",
    title: "履约跟进",
    type: "promise_followup",
    subType: AI_TASK_EXCLUDE_INVITE_VISIT_SUBTYPE,
    snapshot: "FULFILLMENT",
  },
  { key: "activation", title: "新客激活", type: "activation", snapshot: "ACTIVATION" },
  { key: "repurchase", title: "复购经营", type: "repurchase", snapshot: "REPURCHASE" },
];

export const completionWord = (taskType: unknown): string | undefined =>
  CATEGORIES.find(({ type }) => type === taskType)?.completionWord;

/** An unknown key stands for all tasks; so does a Renka key without the Renka profile. */
export function categoryFilter(key: string, renka: boolean): CategoryFilter {
  if (isBossTypeKey(key)) return { type: BOSS_TASK_TYPE, subType: bossTypeName(key) };
  if (renka && hasRenkaFilter(key)) return RENKA_FILTERS[key];
  return CATEGORIES.find((category) => category.key === key) ?? {};
}

export interface CategoryOption {
  key: string;
  title: string;
  count?: number;
  /** It opens a view of its own and filters no tasks, as the arrears do. */
  featureView?: boolean;
}

interface OptionSource {
  countOf(category: Category): number | undefined;
  /** From `bossTypeOptions`; they follow the boss's summary. */
  bossOptions: readonly CategoryOption[];
  /** Whether `bossOptions` replace the boss's summary. */
  namedBossTypes: boolean;
}

export function categoryOptions({ countOf, bossOptions, namedBossTypes }: OptionSource) {
  return CATEGORIES.flatMap((category): CategoryOption[] => {
    const option = { key: category.key, title: category.title, count: countOf(category) };
    if (category.key !== BOSS_SUMMARY_KEY) return [option];
    return namedBossTypes ? [...bossOptions] : [option, ...bossOptions];
  });
}
