import type { FlashListRef } from "@shopify/flash-list";
import type { ChatRecordMessage } from "../messages";

export type MessageListRef = FlashListRef<ChatRecordMessage>;

/** A stretch of the list, measured from the top of its first row. */
interface Stretch {
  y: number;
  height: number;
}

/** After a scroll to an index, the list reports the requested offset, even beyond its ends. */
export function viewportOf(list: MessageListRef): Stretch {
  const { height } = list.getWindowSize();
  const header = list.getFirstItemOffset();
  const farthest = list.getChildContainerDimensions().height - height;
  const y = Math.min(list.getAbsoluteLastScrollOffset() - header, farthest);
  return { y: Math.max(y, -header), height };
}

/**
 * Fully visible, or filling at least half of the view. The list's own check compares fractions of
 * pixels exactly, and so can miss a fully visible row on the phone.
 */
export function isInView(row: Stretch | undefined, view: Stretch): boolean {
  if (!row) return false;
  const seen = Math.min(row.y + row.height, view.y + view.height) - Math.max(row.y, view.y);
  return seen >= row.height - 1 || seen >= view.height / 2;
}
