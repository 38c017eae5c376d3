/*
 * Turns the untyped record of a task into the fixed shape that the rest of the card code reads.
 * Small readers for one value are combined into readers for order items, evidence and business
 * data, and readCard joins them all. The types at the end are derived from the readers, so a field
 * is added or changed in one place. Ids and free-form values pass through loosely here and are
 * checked where they are used.
 */
import {
  anything,
  asId,
  asList,
  asOptionalRecord,
  asRecord,
  asRows,
  asTextOrEmpty,
  type Checked,
  finiteNumber,
  map,
  maybe,
  text,
  withDefault,
} from "@/core/reading/answer";

// What a card reads of its task. A field that is missing or of the wrong kind is empty here, which
// hides the part that needs it and never the card.

/** As it was sent. */
const sent = withDefault(maybe(text), "");
/**
 * Safe on a value of any kind, because `sent` has already made a non-text "": 7 gives "", and " 急
 * " gives "急".
 */
const cleanText = (value: unknown): string => sent(value).trim();
/**
 * Blank entries go after trimming, so ["a", " "] becomes ["a"] and an empty list means that there
 * is nothing to show.
 */
const filledTexts = map(asList(cleanText), (texts) => texts.filter((one) => one !== ""));
const number = maybe(finiteNumber);
/**
 * Gives undefined for 2.5, "3" and 2 ** 53. Zero and negative numbers pass, so a reader that needs
 * a lower bound must check it, as the elapsed-days tag does.
 */
const wholeNumber = (value: unknown) => (Number.isSafeInteger(value) ? Number(value) : undefined);

const orderItem = {
  styleNo: cleanText,
  garmentCategory: cleanText,
  visibleColor: cleanText,
  relativePosition: cleanText,
  sizeQuantities: asRows({ size: cleanText, quantity: withDefault(number, 0) }),
  quantityText: cleanText,
  rawNumberGroups: filledTexts,
};

/**
 * Message ids are kept as sent, without trimming, because they are compared with each other and
 * checked as ids later. The texts meant for display are trimmed.
 */
export const readEvidence = asRecord({
  defaultAnchorMessageId: sent,
  demands: asRows({
    demandId: sent,
    anchorMessageId: sent,
    sourceType: cleanText,
    content: cleanText,
    recognizedText: cleanText,
    orderItems: asRows(orderItem),
    docId: cleanText,
    quotedDocId: cleanText,
    quotedContent: cleanText,
    relatedImageMessageId: cleanText,
    relatedImageUnavailable: Boolean,
    relatedDocId: cleanText,
    fieldsToConfirm: filledTexts,
    requestedAt: cleanText,
    unassignedNumberGroups: filledTexts,
  }),
});

const profileField = asRecord({ status: sent, value: cleanText });

const bizData = asRecord({
  arrangementId: cleanText,
  arrangementScript: cleanText,
  employeeContactActionsVersion: number,
  customer_name: cleanText,
  elapsedDays: wholeNumber,
  /** Whatever stands here counts as a source, usable or not. */
  originalMessageId: anything,
  suggestedReply: sent,
  purchaseOrderEvidence: readEvidence,
  goodsSnapshot: asOptionalRecord({
    goodsImage: sent,
    goodsName: asTextOrEmpty,
    onSaleDate: asTextOrEmpty,
  }),
  couponTemplate: asOptionalRecord({
    couponName: asTextOrEmpty,
    amount: number,
    scope: asTextOrEmpty,
    validDays: number,
  }),
  completionItems: asRows({
    itemRef: asTextOrEmpty,
    label: asTextOrEmpty,
    status: sent,
    value: asTextOrEmpty,
    detail: asTextOrEmpty,
    nextAction: asTextOrEmpty,
    actions: asList(text),
    businessItems: asRows({ itemRef: asTextOrEmpty, label: asTextOrEmpty, done: Boolean }),
    evidenceMessageId: sent,
    feedbackMessageId: anything,
  }),

  // Fields of the Renka profile.
  kind: sent,
  tier: sent,
  // Only the boolean true counts. The text "true" or the number 1 leaves the requirement off.
  renkaRequired: (value) => value === true,
  days_since_last_purchase: wholeNumber,
  /** One bad stage voids them all, so they are checked together. */
  order_stages: anything,
  newCustomerProfile: asOptionalRecord({
    addedAt: sent,
    businessDate: sent,
    fields: asRecord({
      region: profileField,
      location: profileField,
      area: profileField,
      categories: profileField,
    }),
  }),
  purchaseSummary: asRecord({ summary: cleanText, pending: cleanText, requestedAt: sent }),
  lastPositiveSale: asRecord({
    businessDate: sent,
    billCount: withDefault(wholeNumber, 0),
    pieces: withDefault(number, 0),
    amount: number,
  }),
});

/**
 * The two WeChat ids can come out as a number or a string. Code that opens a chat must still check
 * the kind, since a chat link is made only for a numeric contact id.
 */
export const readCard = asRecord({
  taskType: sent,
  subType: sent,
  status: sent,
  avatar: sent,
  nickname: asTextOrEmpty,
  wxAccount: asTextOrEmpty,
  mobile: asTextOrEmpty,
  wxContactId: asId,
  wxUserId: asId,
  wechatNickname: sent,
  tagText: cleanText,
  preferenceTags: anything,
  taskReason: sent,
  taskTitle: sent,
  purchaseFollowup: asRecord({ planName: cleanText, nodes: asRows({ title: cleanText }) }),
  bizData,
});

export type CardFields = Checked<typeof readCard>;
export type BizData = CardFields["bizData"];
export type Evidence = BizData["purchaseOrderEvidence"];
export type Demand = Evidence["demands"][number];
export type OrderItem = Demand["orderItems"][number];
/**
 * The reader allows a task without a profile, and this type is for code that has already ruled
 * that out.
 */
export type CustomerProfile = NonNullable<BizData["newCustomerProfile"]>;
