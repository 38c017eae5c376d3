import { isRuleTask } from "../aiTask";
import type { PlanActionEntry } from "./protocol/planEntry";
import type { PlanItem } from "./protocol/planItem";

const COMPLETION = ["MARK_COMPLETE", "ORDER_CREATED", "COMPLETE"];

/** Whether an item is open to an action, which the server may name by any of these codes. */
function allowed(item: PlanItem, ...codes: string[]): boolean {
  const { card, sourceStatus, origin, followup } = item;
  const isSourceOpen =
    sourceStatus === "ACTIVE" ||
    (origin === "LEGACY_QNDA" && sourceStatus === "pending") ||
    // A visit's follow-up goes on when the visit itself is over.
    (isRuleTask(card) && !codes.some((code) => COMPLETION.includes(code)));
  return (
    codes.some((code) => item.allowedActions.includes(code)) &&
    isSourceOpen &&
    followup?.status !== "REVALIDATION_REQUIRED"
  );
}

export type SheetMode = "followup" | "reminder";

export interface PlanControls {
  complete: boolean;
  /** What "稍后跟进" opens; without it there is no such button. */
  sheet: SheetMode | undefined;
  changeReminder: boolean;
  confirmProposal: boolean;
  confirmItem: boolean;
  /** An open write that no sheet can show: it appears under the card, where it can be settled. */
  notice: PlanActionEntry | undefined;
}

/** All that an item's card offers; `pending` is the item's write whose outcome is open. */
export function planControls(item: PlanItem, pending?: PlanActionEntry): PlanControls {
  const { card, followup } = item;
  const changeReminder =
    !!followup?.nextCheckAt && allowed(item, "REMINDER_CHANGE", "CHANGE_REMINDER");
  const reminderSheet = changeReminder ? "reminder" : undefined;
  const sheet = allowed(item, "FOLLOWUP_SAVE", "FOLLOWUP") ? "followup" : reminderSheet;
  return {
    complete: !isRuleTask(card) && allowed(item, ...COMPLETION),
    sheet,
    changeReminder,
    confirmProposal:
      !!pendingProgress(item) && allowed(item, "PROGRESS_CONFIRM", "CONFIRM_PROGRESS"),
    confirmItem: !!card.bizData?.completionVersion && allowed(item, "CONFIRM_COMPLETION_ITEM"),
    notice: sheet ? undefined : pending,
  };
}

/** Progress that the AI has read from the chat, and that the employee still has to confirm. */
export const pendingProgress = ({ followup }: PlanItem) =>
  followup?.proposalStatus === "PENDING" && followup.proposal?.kind === "PROGRESS"
    ? followup.proposal
    : undefined;

const CONTACT_TASKS: unknown[] = [
  "activation",
  "activate_customer",
  "repurchase",
  "repurchase_care",
];

export const canConfirmContact = ({ card }: PlanItem): boolean =>
  CONTACT_TASKS.includes(card.taskType);
