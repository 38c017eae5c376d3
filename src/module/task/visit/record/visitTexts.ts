/*
 * Holds the texts that tell the employee how a save went. Refusal codes go through a map to a
 * message, and a receipt's task results become one line for each stage.
 */
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import { recordOnlyReason } from "../../visitModel/contactCodes";
import type { PurchaseFollowupNode } from "../../visitModel/purchaseFollowup";

export const LOCKED_UNTIL_KNOWN = "上次保存结果待确认，原内容已锁定，请查询结果";
export const CHECK_RESTORED = "已恢复之前未保存的内容，请核对联系时间和回访阶段";

/** How far a visit with a follow-up has got, once the visit itself is saved. */
export const FLOW_PROGRESS: Record<string, string> = {
  COMMITTED: "回访与后续安排已保存，请返回清单",
  PARTIAL: "回访已保存，后续安排未保存，请继续保存后续安排",
};

const CHANGED = "节点或记录已变化，记录未保存，输入内容保留。请核对最新状态后再次保存。";
const NOT_ALLOWED = "客户归属或回访权限已变化，记录未保存，输入内容保留。请关闭并刷新后重试。";

/**
 * Both version codes share one text, as do both permission codes, since the employee has to do the
 * same thing next.
 */
const REFUSALS = new Map([
  ["INVALID_ARGUMENT", "回访记录暂未保存，输入内容保留。请重试。"],
  ["RECORD_VERSION_CHANGED", CHANGED],
  ["SUBJECT_VERSION_CONFLICT", CHANGED],
  ["NO_PERMISSION", NOT_ALLOWED],
  ["PERMISSION_CHANGED", NOT_ALLOWED],
  ["SOURCE_UNAVAILABLE", "消费依据暂不可用，记录未保存，输入内容保留。请稍后重试。"],
]);

/**
 * A missing code becomes "", which has no entry, so it gets the same general text as an unknown
 * code.
 */
export const rejectedActivityMessage = (reasonCode = ""): string =>
  REFUSALS.get(reasonCode) ?? "本次回访记录未保存，输入内容保留。请关闭并刷新后重试。";

/** What a saved visit has done to each of its stages. */
export function stageOutcomes(
  receipt: PlanReceipt,
  stages: readonly PurchaseFollowupNode[],
  isManualCompletion: boolean,
) {
  const done = isManualCompletion ? "已完成回访" : "已完成触达";
  // A receipt without task results gives an empty list.
  return (receipt.taskResults ?? []).map(({ planTaskRef, completionDisposition, reason }) => {
    // A stage that is no longer among `stages` still gets its line, under a general title.
    const title = stages.find((stage) => stage.planTaskRef === planTaskRef)?.title ?? "回访节点";
    const outcome = completionDisposition === "COMPLETED" ? done : "仅保存记录，未完成节点";
    const why = reason ? `（${recordOnlyReason(reason)}）` : "";
    // A stage titled "首次回访" that was completed by hand, without a reason, reads "首次回访：已完成回访".
    return { planTaskRef, text: `${title}：${outcome}${why}` };
  });
}
