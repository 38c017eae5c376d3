/*
 * Boils a task and its setting down to a set of flags, which the code for tags, links, header and
 * body reads instead of testing raw fields again. The order matters inside: the Renka kind and the
 * arrangement flag come first, because being guarded depends on them, and being barred depends on
 * being guarded.
 */
import { isPositiveWhole } from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";
import type { TaskPresentationMode } from "@/session/api/taskContract";
import { isRuleTask } from "../aiTask";
import { BOSS_TASK_TYPE } from "../categories/bossTypes";
import { PURCHASE_ORDER_TYPE } from "../categories/categories";
import type { CardFields } from "./cardFields";
import { renkaCardKind } from "./renkaCard";

/** Where a card is shown, and to whom. */
export interface CardSetting {
  mode: TaskPresentationMode;
  renka: boolean;
  /**
   * Not used for the traits: describeCard reads it to leave out the title.
   */
  planVariant: boolean;
  providerType: string | undefined;
}

/** What kind of card a task gets. Everything that the card shows follows from these. */
export function cardTraits(task: CardFields, { mode, renka, providerType }: CardSetting) {
  const { taskType, bizData, wxContactId, wxUserId } = task;
  const renkaKind = renkaCardKind(task, renka);
  const isBoss = taskType === BOSS_TASK_TYPE;
  // The id was trimmed when read, so a blank one makes no arrangement.
  const isArrangement = isBoss && bizData.arrangementId !== "";
  const isBigRepurchase = taskType === "repurchase" && task.subType === "大客复购";
  const hasContactActions = bizData.employeeContactActionsVersion === 1;
  const isGuarded = hasContactActions || renkaKind !== undefined || isArrangement;
  // Both ids are needed. Contact 7 with user 42 or "42" is verified, while contact "7" is not,
  // since the contact id must be a number.
  const isVerified =
    isPositiveWhole(wxContactId) && (isPositiveWhole(wxUserId) || isId64(wxUserId));
  return {
    renkaKind,
    isBoss,
    isArrangement,
    isBigRepurchase,
    isPurchaseOrder: taskType === PURCHASE_ORDER_TYPE,
    isRule: isRuleTask(task),
    isLegacy: mode === "LEGACY_QNDA",
    isUnifiedBoss:
      mode === "UNIFIED_V1" &&
      (isArrangement ||
        isBigRepurchase ||
        (isBoss && hasContactActions && providerType === "QNDA")),
    hasContactActions,
    /** Opens the customer's WeChat only if the contact is verified. */
    isGuarded,
    isVerified,
    isBarred: isGuarded && !isVerified,
  };
}

export type CardTraits = ReturnType<typeof cardTraits>;
