import { useEffect, useRef } from "react";
import { RefreshState } from "@/core/list/refreshState";

const { Idle, HeaderRefreshing, FooterRefreshing, Failure, Waiting } = RefreshState;

interface Paged {
  refreshState: RefreshState | undefined;
  /** The number of rows in all sections; it changes if a page has brought something. */
  rows: number;
  isEmpty: boolean;
  retryAtEnd: boolean;
  ask: () => void;
}

/**
 * Decides when a list asks for its next page: automatically at its end, as long as pages bring new
 * rows. After a page that failed or brought none, the user has to scroll to the end again.
 */
export function useNextPage({ refreshState, rows, isEmpty, retryAtEnd, ask }: Paged) {
  const mayLoadMore = !isEmpty && refreshState === Idle;
  const mayRetry = !isEmpty && refreshState === Failure && retryAtEnd;

  /**
   * The number of rows when a page was last requested. Cleared when the number changes, or when the
   * list reloads.
   */
  const askedAt = useRef<number>(undefined);
  const hasUserMoved = useRef(false);
  /**
   * The list reports its end only once; during a load that would be lost. This is the number of
   * rows that it had then: with another number, its end has moved.
   */
  const missedEndAt = useRef<number>(undefined);

  const askNow = () => {
    askedAt.current = rows;
    hasUserMoved.current = false;
    missedEndAt.current = undefined;
    ask();
  };
  const isStalled = () => askedAt.current === rows;

  useEffect(() => {
    const isReloading = refreshState === HeaderRefreshing || refreshState === Waiting;
    if (isReloading || !isStalled()) askedAt.current = undefined;
    if (refreshState === FooterRefreshing) hasUserMoved.current = false;
    if (missedEndAt.current === rows && mayLoadMore && !isStalled()) askNow();
  });

  return {
    mayLoadMore,
    onEndReached: () => {
      // A list emptied for a reload is at its end too, and that means nothing.
      missedEndAt.current = isEmpty || mayLoadMore ? undefined : rows;
      if (mayLoadMore && !isStalled()) askNow();
    },
    /** The user has begun a drag, or scrolled away from the end. */
    onUserMove: () => {
      hasUserMoved.current = mayLoadMore || mayRetry;
    },
    /** The list stands at its very end. */
    onAtEnd: () => {
      if (hasUserMoved.current && (mayRetry || (mayLoadMore && isStalled()))) askNow();
    },
  };
}
