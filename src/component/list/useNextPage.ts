import { useEffect, useRef } from "react";
import { RefreshState } from "@/core/list/refreshState";

const { Idle, HeaderRefreshing, FooterRefreshing, Failure, Waiting } = RefreshState;

interface Paged {
  refreshState: RefreshState | undefined;
  /** The rows of all sections; a page has brought something when it changes. */
  rows: number;
  isEmpty: boolean;
  retryAtEnd: boolean;
  ask: () => void;
}

/**
 * When a list asks for its next page: by itself at its end, as long as the pages bring rows. After
 * one that brought none or failed, only a new movement of the user to the end asks again.
 */
export function useNextPage({ refreshState, rows, isEmpty, retryAtEnd, ask }: Paged) {
  const mayLoadMore = !isEmpty && refreshState === Idle;
  const mayRetry = !isEmpty && refreshState === Failure && retryAtEnd;

  /** How many rows there were at the last request, as long as that hasn't changed. */
  const askedAt = useRef<number>(undefined);
  const hasUserMoved = useRef(false);
  /**
   * The list says only once that its end is reached; while a load runs that would be lost. This is
   * how many rows it had then: with others its end lies elsewhere.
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
