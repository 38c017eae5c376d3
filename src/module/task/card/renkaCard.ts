/*
 * Chooses the kind of Renka card for a task and words its contents. The kind from `renkaCardKind`
 * goes into `renkaTaskReason`, which picks the reason to show; the other functions each word one
 * part of the task's data or the customer's profile. Days and years are Shanghai's, so the phone's
 * time zone doesn't change the texts. Data that can't carry a sentence gives undefined, an empty
 * text or a label saying it is to be checked.
 */
import { decimal } from "@/core/numbers/decimal";
import { fmtThousands } from "@/core/numbers/thousands";
import { PURCHASE_ORDER_TYPE } from "../categories/categories";
import { RENKA_FILTERS, RENKA_SERVICE_TYPE } from "../categories/renkaCategories";
import type { CardFields, CustomerProfile } from "./cardFields";
import { postSaleReason } from "./postSaleReason";
import { currentShanghaiYear, dateLabel, shanghaiStamp } from "./renkaDates";

// The kinds of card of the Renka profile, and what each of them says.

export type RenkaKind = "rank" | "postSale" | "dormant" | "profile" | "purchase";

export function renkaCardKind(task: CardFields, on: boolean): RenkaKind | undefined {
  if (!on) return undefined;
  const { kind, tier, renkaRequired } = task.bizData;
  if (task.taskType === RENKA_SERVICE_TYPE) {
    if (kind === "rank_revisit" && (tier === "A" || tier === "B")) return "rank";
    // The subtype decides only when the task has no `kind`. Any other `kind` goes on to the checks
    // below.
    if (kind ? kind === "post_sale_revisit" : task.subType === RENKA_FILTERS.rkC.subType) {
      return "postSale";
    }
    if (kind === "dormant_activation") return "dormant";
  }
  if (task.taskType === RENKA_FILTERS.rkNew.type) return "profile";
  return task.taskType === PURCHASE_ORDER_TYPE && renkaRequired ? "purchase" : undefined;
}

/** A customer is dormant from the 31st day on; a smaller figure can't be right. */
export function dormantDays({ bizData }: CardFields): number | undefined {
  const days = bizData.days_since_last_purchase;
  return days !== undefined && days >= 31 ? days : undefined;
}

export function renkaTaskReason(task: CardFields, kind: RenkaKind): string {
  if (kind === "rank") return "";
  if (kind === "postSale") return postSaleReason(task);
  // Other kinds give false and a figure below 31 gives undefined; both fall through to the task's
  // own reason.
  const days = kind === "dormant" && dormantDays(task);
  return days ? `距上次拿货 ${days} 天` : task.taskReason;
}

/** The last purchase as a sentence, split around its two figures, which are shown in bold. */
export function lastSaleTexts({ bizData }: CardFields) {
  const { businessDate, billCount, pieces, amount } = bizData.lastPositiveSale;
  const stamp = shanghaiStamp(businessDate);
  // An amount of 0 still gives a sentence, while a missing one doesn't; the date, the count and
  // the pieces must all be usable.
  if (!stamp || billCount <= 0 || pieces <= 0 || amount === undefined) return undefined;
  const date = dateLabel(stamp, currentShanghaiYear());
  return {
    opening: billCount === 1 ? `${date}拿了 ` : `${date} · ${billCount} 笔合计 `,
    pieces: `${fmtThousands(pieces)} 件`,
    link: billCount === 1 ? "，金额 " : "，共 ",
    amount: `¥${fmtThousands(decimal.round(amount, 2))}`,
  };
}

export function friendshipText({ addedAt, businessDate }: CustomerProfile): string {
  const midnight = (value: string) => Date.parse(shanghaiStamp(value).slice(0, 10));
  // Both values are cut to their Shanghai day, and a bare date is parsed as midnight in UTC, so
  // the difference is a whole number of days. An unreadable date gives NaN, which fails both
  // comparisons below and ends in "加友时间待核实", as a negative count does.
  const days = (midnight(businessDate) - midnight(addedAt)) / 86_400_000;
  if (days > 0) return `已添加好友 ${days} 天`;
  return days === 0 ? "今天添加好友" : "加友时间待核实";
}

const PROFILE_FIELDS = [
  ["region", "区域"],
  ["location", "位置"],
  ["area", "面积"],
  ["categories", "主营品类"],
] as const;

export const profileRows = ({ fields }: CustomerProfile) =>
  PROFILE_FIELDS.map(([name, label]) => {
    const { status, value } = fields[name];
    // A value is shown only with the status "known"; one left over under another status is
    // replaced by a label.
    const isKnown = status === "known" && value !== "";
    return { label, isKnown, value: isKnown ? value : status === "missing" ? "未了解" : "待核实" };
  });

export function purchaseSummaryTexts({ bizData }: CardFields) {
  const { summary, pending, requestedAt } = bizData.purchaseSummary;
  // "2024-05-03 14:05" becomes "5月3日 14:05": the slice from position 10 keeps the space and the
  // time. A day without a time adds nothing, and an empty stamp stays empty.
  const stamp = shanghaiStamp(requestedAt);
  return {
    time: stamp && dateLabel(stamp, currentShanghaiYear()) + stamp.slice(10),
    summary,
    pending: pending === summary ? "" : pending,
  };
}
