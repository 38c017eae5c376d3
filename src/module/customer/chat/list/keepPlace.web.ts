import type { MessageListRef } from "./viewport";

/** Puts what was being read back in its place, after so many rows were added above it. */
export type PutBack = (added: number) => void;

/** Notes where the first row on view stands. In a browser the list's own correction misses. */
export function keepPlace(list: MessageListRef): PutBack | undefined {
  const index = list.getFirstVisibleIndex();
  const row = list.getLayout(index);
  if (!row) return undefined;
  // The list hears of a scroll a moment later.
  const { scrollTop }: HTMLElement = list.getScrollableNode();
  const viewOffset = scrollTop - list.getFirstItemOffset() - row.y;
  return (added) => {
    void list.scrollToIndex({ index: index + added, viewOffset, animated: false });
    // That draws the rows, but stops short of the footer. The rest follows before the next paint.
    queueMicrotask(() => {
      const y = list.getLayout(index + added)?.y;
      if (y === undefined) return;
      list.scrollToOffset({ offset: y + viewOffset, skipFirstItemOffset: false, animated: false });
    });
  };
}
