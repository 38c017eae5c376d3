import type { ContentType, UploadedImage } from "../bot/CozeSSESvc";

interface PictureMessage {
  message: string;
  imgUris: UploadedImage[];
}

export interface AIChatItem {
  /** "thought" stands in the place of an answer that hasn't begun; "timeline" is a divider. */
  type: "user" | "thought" | "ai" | "timeline";
  message: string | PictureMessage;
  /** A question and its answer share it. */
  requestId: string;
}

/** An answer keeps the key of the thought that it replaces. */
export const itemKey = ({ type, requestId }: AIChatItem): string =>
  type === "user" ? `${requestId} question` : requestId;

/**
 * Replaces an item's earlier form, or adds the item at the end. All others stay the same objects.
 * Reasoning that comes after the answer has begun is dropped.
 */
export function withItem(items: readonly AIChatItem[], item: AIChatItem): readonly AIChatItem[] {
  const key = itemKey(item);
  const earlier = items.findLast((one) => itemKey(one) === key);
  if (!earlier) return [...items, item];
  if (item.type === "thought" && earlier.type !== "thought") return items;
  return items.map((one) => (one === earlier ? item : one));
}

/** A question as the service takes it. */
export function contentOf(typed: string, images: UploadedImage[]): [string, ContentType] {
  const text = typed.trim();
  if (images.length === 0) return [text, "text"];
  const pictures = images.map(({ id }) => ({ type: "image", file_id: id }));
  return [JSON.stringify(text ? [...pictures, { type: "text", text }] : pictures), "object_string"];
}
