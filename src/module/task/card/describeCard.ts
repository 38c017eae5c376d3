/*
 * Builds the one object from which a task card is drawn. The raw record is first read into checked
 * fields, then reduced to traits, and header, body, purchase part and links are worked out from
 * those two. Nothing is stored or fetched here, so the same record and setting give the same view.
 * The button label is separate, because it also depends on whether a submission is running.
 */
import { normalizePreferenceTags } from "@/module/tags/preferenceTags";
import type { AiTask } from "../aiTask";
import { completionWord } from "../categories/categories";
import { type CardFields, readCard } from "./cardFields";
import { cardTags } from "./cardTags";
import { type CardSetting, type CardTraits, cardTraits } from "./cardTraits";
import { completionItemLink, NO_FRIEND, purchaseLinks, sourceAction } from "./chatLinks";
import { renkaTaskReason } from "./renkaCard";

/** Everything that the card of a task shows, and where its controls lead. */
export function describeCard(record: AiTask, setting: CardSetting) {
  const task = readCard(record);
  const traits = cardTraits(task, setting);
  const { bizData } = task;
  const { isBoss, isPurchaseOrder } = traits;
  const isMvr = setting.providerType === "MVR";
  const header = headerOf(task, traits);
  // Unified cards show no title of their own: bodyOf uses it there as the reason when the task has
  // none.
  const hasTitle = (isBoss || traits.isBigRepurchase) && !traits.isUnifiedBoss;
  return {
    task,
    traits,
    header,
    isDone: task.status === "completed",
    title: hasTitle && !setting.planVariant ? task.taskTitle : "",
    preferenceTags: isMvr || isPurchaseOrder ? [] : normalizePreferenceTags(task.preferenceTags),
    body: bodyOf(task, traits),
    script: isBoss ? bizData.arrangementScript : "",
    purchasePart: purchasePartOf(task, traits),
    purchaseLinks: purchaseLinks(task, traits),
    completionItems: bizData.completionItems.map((item) => ({
      ...item,
      link: completionItemLink(task, traits, item),
    })),
    /** Whose CRM tags it shows. */
    taggedContact: isMvr ? header.detailId : undefined,
    hasSuggestion: traits.isLegacy && !traits.isRule,
    source: sourceAction(task, traits),
  };
}

export type CardView = ReturnType<typeof describeCard>;

export function completionLabel({ isDone, task }: CardView, isCompleting: boolean): string {
  // Being done comes first, so a finished task never goes back to the submitting text.
  if (isCompleting && !isDone) return "提交中…";
  // A word that belongs to the task type wins over both general labels, done or not.
  return completionWord(task.taskType) ?? (isDone ? "已完成" : "标记完成");
}

const METHOD_LABELS = new Map([
  ["transfer", "需调货"],
  ["reorder", "需补单"],
]);

/**
 * Any method not in the map, an empty one included, reads as needing both.
 */
export const methodLabel = (method: string): string =>
  METHOD_LABELS.get(method) ?? "调货和补单都需要";

/**
 * A barred card loses its avatar and the way to the contact's details. As the CRM tags are shown
 * for detailId, they disappear with it.
 */
function headerOf(task: CardFields, traits: CardTraits) {
  const { isBarred } = traits;
  return {
    avatar: isBarred ? "" : task.avatar,
    name: shownName(task, traits),
    /** The contact whose detail can be opened. */
    detailId: isBarred ? undefined : task.wxContactId || undefined,
    search: traits.isGuarded ? searchOf(task, traits) : undefined,
    wxAccount: traits.isGuarded ? "" : task.wxAccount,
    mobile: traits.renkaKind && isBarred ? "" : task.mobile,
    tags: cardTags(task, traits),
  };
}

/** In Renka's revisits, a customer without WeChat goes by the name in the business system. */
function shownName({ nickname, bizData }: CardFields, { renkaKind, isVerified }: CardTraits) {
  // Outside Renka the nickname stands as it is, even when empty, with no fallback to the business
  // name.
  if (!renkaKind) return nickname;
  const isRevisit = renkaKind === "rank" || renkaKind === "postSale" || renkaKind === "dormant";
  // For an unverified revisit the order is business name, then nickname. In other Renka cases the
  // nickname comes first and the business name fills in only when it is empty.
  return (isRevisit && !isVerified && bizData.customer_name) || nickname || bizData.customer_name;
}

/** The name isn't trimmed: in WeChat, spaces around a nickname are part of it. */
function searchOf({ wechatNickname: name }: CardFields, { isVerified }: CardTraits) {
  // The missing friend is reported before a missing nickname, so an unverified contact gets this
  // reason even if the name is blank too.
  if (!isVerified) return { name, reason: NO_FRIEND };
  return { name, reason: name.trim() ? undefined : "未取得这位好友的微信昵称" };
}

function bodyOf(task: CardFields, traits: CardTraits) {
  const { renkaKind } = traits;
  const profile = task.bizData.newCustomerProfile;
  // The dormant and profile cases must come before the test for orders and rules, or such a task
  // would lose its body when it is also one of those. A profile card without a profile goes on to
  // the plain reason.
  if (renkaKind === "dormant") return { kind: "wakeup" } as const;
  if (renkaKind === "profile" && profile) return { kind: "profile", profile } as const;
  if (traits.isPurchaseOrder || traits.isRule) return undefined;
  const own = renkaKind ? renkaTaskReason(task, renkaKind) : task.taskReason;
  // Trimming makes a blank reason count as none. Only a unified card then falls back to the title,
  // so " 回头 " gives "回头" there and no body elsewhere.
  const text = own.trim() || (traits.isUnifiedBoss && task.taskTitle.trim());
  return text ? ({ kind: "reason", text } as const) : undefined;
}

function purchasePartOf({ bizData }: CardFields, { renkaKind, isPurchaseOrder }: CardTraits) {
  // An empty summary hides the part altogether: a Renka purchase never falls back to the evidence
  // list.
  if (renkaKind === "purchase") return bizData.purchaseSummary.summary ? "summary" : undefined;
  return isPurchaseOrder ? "evidence" : undefined;
}
