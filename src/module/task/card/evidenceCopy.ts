/*
 * Turns the demands read from a chat into the texts, pictures and numbered item lists of a card.
 * `describeDemands` first words the items of all demands, then builds one view for each demand,
 * since the numbering runs across them. Whether the items are listed depends on the demand's main
 * text, so that text is settled before the list. In a view, an empty string or an undefined
 * `media` stands for something there is nothing to show of.
 */
import { isoTime } from "@/core/date/parse";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { twoDigits } from "@/core/numbers/twoDigits";
import type { Demand, Evidence, OrderItem } from "./cardFields";

// The short texts in which a card tells what a customer has asked for in the chat.

const FIELD_NAMES = new Map([
  ["style", "款式"],
  ["color", "颜色"],
  ["size", "尺码"],
  ["quantity", "件数"],
]);

const isMediaPlaceholder = (text: string) => /^\[(图片|图片原文|引用图片|引用商品图)\]$/.test(text);

/**
 * This decides both which text is shown and whether it gets quotation marks. The fallback "原文暂不可用"
 * and recognized text therefore stay unquoted, as they aren't the customer's words.
 */
const hasOwnWords = ({ sourceType, content }: Demand) =>
  sourceType !== "image" && content !== "" && !isMediaPlaceholder(content);

/**
 * Text that already has both marks is left alone, so “两件” isn't quoted twice. Empty text stays
 * empty instead of becoming a bare pair of marks.
 */
const quotedOriginalCopy = (text: string) =>
  !text || (text.startsWith("“") && text.endsWith("”")) ? text : `“${text}”`;

const confirmationCopy = (fields: string[]) =>
  fields.length > 0
    ? `待确认${fields.map((name) => FIELD_NAMES.get(name) ?? name).join("、")}`
    : "";

export function purchaseOrderDemandCopy(demand: Demand): { primary: string } {
  const { sourceType, content, recognizedText, orderItems } = demand;
  if (hasOwnWords(demand)) return { primary: content };
  if (sourceType === "text") return { primary: content || "原文暂不可用" };
  return {
    primary: recognizedText && orderItems.length === 0 ? `图片识别：${recognizedText}` : "",
  };
}

function garmentOf({ styleNo, garmentCategory, visibleColor, relativePosition }: OrderItem) {
  const base = styleNo ? `${styleNo}款` : garmentCategory || "衣服";
  if (visibleColor) return visibleColor + base;
  // The place helps to tell apart only garments without a style and a colour; those with a colour
  // have returned above. "文字消息" is no place in a picture and is left out.
  const needsPlace = !styleNo && relativePosition && relativePosition !== "文字消息";
  return needsPlace ? `${base}（${relativePosition}）` : base;
}

/** Undefined for an item without any quantity. */
export function garmentOrderItemCopy(item: OrderItem) {
  // Sizes with a quantity of 0 or less are dropped. An entry without a size would begin with a
  // space, which `trimStart` removes: "" and 2 give "2件".
  const sizes = item.sizeQuantities
    .filter(({ quantity }) => quantity > 0)
    .map(({ size, quantity }) => `${size} ${quantity}件`.trimStart());
  const numbers = item.rawNumberGroups.join("、");
  // The first source that has anything wins: counted sizes, then the quantity in words, then loose
  // numbers, so "5" and "6" become "数字 5、6". If all three are empty, the item is dropped.
  const detail = sizes.join("、") || item.quantityText || (numbers && `数字 ${numbers}`);
  return detail ? { garment: garmentOf(item), detail } : undefined;
}

/** By the phone's own clock, as WeChat shows the message. */
export function formatPurchaseOrderRequestedAt(value: string): string {
  const time = new Date(isoTime(value));
  // A text that can't be read as a time, such as "昨天", is shown as it came.
  if (Number.isNaN(time.getTime())) return value;
  const clock = [time.getHours(), time.getMinutes()].map(twoDigits);
  return `${time.getMonth() + 1}月${time.getDate()}日 ${clock.join(":")}`;
}

/** A thumbnail without a URL shows an image icon. */
type Media =
  | { kind: "pair"; current: string; quoted: string }
  | { kind: "picture" | "related" | "other"; url: string };

function mediaOf(demand: Demand): Media | undefined {
  const { sourceType } = demand;
  if (sourceType === "text") {
    // The message id decides whether there is a picture at all; the URL may still be empty, which
    // keeps the thumbnail with its icon.
    const url = demand.relatedImageUnavailable ? "" : getHttpImgUrl(demand.relatedDocId);
    return demand.relatedImageMessageId ? { kind: "related", url } : undefined;
  }
  const current = getHttpImgUrl(demand.docId);
  if (sourceType === "image") return { kind: "picture", url: current };
  if (sourceType !== "quoted_image") return { kind: "other", url: "" };
  const quoted = getHttpImgUrl(demand.quotedDocId);
  // A pair needs both URLs. With one of them the quoted picture goes first, and with neither the
  // URL is empty.
  return current && quoted
    ? { kind: "pair", current, quoted }
    : { kind: "other", url: quoted || current };
}

/** A message that names all its styles itself needs no list under it. */
const needsDetails = ({ sourceType, orderItems }: Demand, primary: string) =>
  !primary ||
  (sourceType === "text" && orderItems.some(({ styleNo }) => !primary.includes(styleNo)));

/** What each demand shows. The items are numbered across all demands, when there are several. */
export function describeDemands({ demands }: Evidence) {
  const items = demands.map(({ orderItems }) =>
    orderItems.flatMap((item) => garmentOrderItemCopy(item) ?? []),
  );
  // `flat` keeps the same objects, and `indexOf` below finds an item's number by identity. Copying
  // the items before that lookup would number them 0. Items of a demand that hides its list still
  // count here.
  const all = items.flat();
  return demands.map((demand, position) => {
    const { primary } = purchaseOrderDemandCopy(demand);
    const showsDetails = needsDetails(demand, primary);
    // Numbers that belong to no item appear and disappear together with the list.
    const unassigned = showsDetails ? demand.unassignedNumberGroups.join("、") : "";
    return {
      demand,
      key: demand.demandId || `${demand.anchorMessageId}-${position}`,
      media: mediaOf(demand),
      main: hasOwnWords(demand) ? quotedOriginalCopy(primary) : primary,
      quote: demand.quotedContent && `引用：${quotedOriginalCopy(demand.quotedContent)}`,
      items: ((showsDetails && items[position]) || []).map((item) => ({
        ...item,
        number: all.indexOf(item) + 1,
      })),
      isNumbered: all.length > 1,
      unassigned: unassigned && `未归属数字：${unassigned}`,
      confirmation: confirmationCopy(demand.fieldsToConfirm),
      time: formatPurchaseOrderRequestedAt(demand.requestedAt),
    };
  });
}

export type DemandView = ReturnType<typeof describeDemands>[number];
