import type { RouteParams } from "@/core/navigation/routeTable";
import { isId64 } from "@/core/reading/ids";
import type { CardFields, Demand } from "./cardFields";
import type { CardTraits } from "./cardTraits";

// Where the controls of a card lead in the customer's chat, or why they can't.

export type ChatLink = { params: RouteParams["ChatRecordModal"] } | { unavailable: string };

interface Anchor {
  id: unknown;
  label: string;
  unavailable: string;
}

export const NO_FRIEND = "尚未添加客户微信";
const NO_MESSAGE = "聊天原文暂不可定位";

/** Without an anchor the chat opens at its newest message. */
function chatLink(task: CardFields, { isBarred }: CardTraits, anchor?: Anchor): ChatLink {
  const { wxContactId, avatar, nickname, wxAccount } = task;
  const unavailable = anchor?.unavailable ?? "聊天记录暂不可用";
  if (typeof wxContactId !== "number" || isBarred) return { unavailable };
  const params = { wxContactId, avatar, nickname, wxAccount };
  if (!anchor) return { params };
  if (!isId64(anchor.id)) return { unavailable };
  return { params: { ...params, anchorMessageId: anchor.id, anchorLabel: anchor.label } };
}

const demandAnchor = (demand: Demand | undefined, position: number): Anchor => ({
  id: demand?.anchorMessageId,
  label: `拿货原文 ${position + 1}`,
  unavailable: "拿货原文暂不可定位",
});

/** The demand at which a purchase order opens when no particular one was pressed. */
function purchaseAnchor({ bizData }: CardFields, { renkaKind }: CardTraits): Anchor {
  const { demands, defaultAnchorMessageId: preferred } = bizData.purchaseOrderEvidence;
  const [first] = demands;
  const firstWins = renkaKind === "purchase" && first?.requestedAt && isId64(first.anchorMessageId);
  const named = demands.findIndex(({ anchorMessageId }) => anchorMessageId === preferred);
  const position = firstWins || !preferred ? 0 : Math.max(0, named);
  return demandAnchor(demands[position], position);
}

export const purchaseLinks = (task: CardFields, traits: CardTraits) => ({
  card: traits.isPurchaseOrder ? chatLink(task, traits, purchaseAnchor(task, traits)) : undefined,
  demands: task.bizData.purchaseOrderEvidence.demands.map((demand, position) =>
    chatLink(task, traits, demandAnchor(demand, position)),
  ),
});

type CompletionItem = CardFields["bizData"]["completionItems"][number];

/** The customer's answer when there is one, else the message that gave rise to the item. */
export function completionItemLink(task: CardFields, traits: CardTraits, item: CompletionItem) {
  if (!isId64(item.evidenceMessageId) || "unavailable" in chatLink(task, traits)) return undefined;
  const id = item.feedbackMessageId || item.evidenceMessageId;
  return chatLink(task, traits, { id, label: item.label, unavailable: NO_MESSAGE });
}

/** The control at the left of the footer. */
export interface SourceAction {
  label: string;
  text: string;
  icon: "location" | "chat";
  link: ChatLink;
  /**
   * Why it can't be used. Only guarded cards set this, and fade the button. On others the reason is
   * in `link`, and shows after a press.
   */
  reason?: string | undefined;
}

const FACES = {
  earliest: { label: "定位最早拿货原文", text: "最早原文", icon: "location" },
  order: { label: "查看原文", text: "查看原文", icon: "location" },
  original: { label: "查看原文", text: "查看原文", icon: "chat" },
  records: { label: "查看聊天记录", text: "聊天记录", icon: "chat" },
  reply: { label: "去回复", text: "去回复", icon: "chat" },
} as const;

export function sourceAction(task: CardFields, traits: CardTraits): SourceAction | undefined {
  if (traits.isGuarded) return guardedAction(task, traits);
  if (traits.isPurchaseOrder) {
    return { ...FACES.earliest, link: chatLink(task, traits, purchaseAnchor(task, traits)) };
  }
  const isUnreplied = task.taskType === "unreplied_reminder";
  return isUnreplied ? { ...FACES.reply, link: chatLink(task, traits) } : undefined;
}

function guardedAction(task: CardFields, traits: CardTraits): SourceAction {
  const link = chatLink(task, traits, guardedSource(task, traits));
  const reason = "unavailable" in link ? link.unavailable : undefined;
  return { ...guardedFace(traits), link, reason: traits.isVerified ? reason : NO_FRIEND };
}

function guardedFace({ isPurchaseOrder, isArrangement, hasContactActions }: CardTraits) {
  if (isPurchaseOrder) return hasContactActions ? FACES.order : FACES.earliest;
  return isArrangement && !hasContactActions ? FACES.records : FACES.original;
}

function guardedSource(task: CardFields, traits: CardTraits): Anchor | undefined {
  if (traits.isPurchaseOrder) {
    return { ...purchaseAnchor(task, traits), unavailable: "没有可定位的拿货原消息" };
  }
  const id = task.bizData.originalMessageId ?? undefined;
  const hasSource = traits.hasContactActions && id !== undefined;
  return hasSource ? { id, label: "聊天原文", unavailable: NO_MESSAGE } : undefined;
}
