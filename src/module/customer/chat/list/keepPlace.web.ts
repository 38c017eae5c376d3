import type { MessageListRef } from "./viewport";

/** Restores the reading position after `added` rows were put above it. */
export type PutBack = (added: number) => void;

/** Remembers where the first visible row is: in a browser the list's own correction is inexact. */
export function keepPlace(list: MessageListRef): PutBack | undefined {
  const index = list.getFirstVisibleIndex();
  const row = list.getLayout(index);
  if (!row) return undefined;
  // The list itself learns of a scroll a moment later.
  const { scrollTop }: HTMLElement = list.getScrollableNode();
  const viewOffset = scrollTop - list.getFirstItemOffset() - row.y;
  return (added) => {
    void list.scrollToIndex({ index: index + added, viewOffset, animated: false });
    // `scrollToIndex` renders the rows, but stops short of the footer. The scroll below goes the
    // rest of the way, before the next paint.
    queueMicrotask(() => {
      const y = list.getLayout(index + added)?.y;
      if (y === undefined) return;
      list.scrollToOffset({ offset: y + viewOffset, skipFirstItemOffset: false, animated: false });
    });
  };
}
