import { useCallback, useEffect, useRef, useState } from "react";
import { LatestLoads, type Load } from "@/core/latest";
import type { ListBaseStore } from "@/core/list/ListBaseStore";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/toast";
import { alert } from "../alert/AppAlert";

type PagedStore = Pick<ListBaseStore, "reload" | "loadMore" | "isNoMoreData">;

interface Options {
  /** Loads as soon as the screen is shown. Options without it load nothing by themselves. */
  autoLoad?: boolean;
}

/**
 * Drives a refreshable list from a paged store and tells the user of failures. Gives the list's
 * state, its header handler and its footer handler; both say whether their load succeeded.
 */
export function useFlatListRefresh(
  store: PagedStore,
  { autoLoad }: Options = { autoLoad: true },
): [RefreshState, () => Promise<boolean>, () => Promise<boolean>] {
  const [refreshState, setRefreshState] = useState(
    // The first load begins with the screen: it never shows as an empty list before.
    autoLoad ? RefreshState.HeaderRefreshing : RefreshState.Idle,
  );
  const loads = useRef(new LatestLoads()).current;
  const showsToast = useRef(false);

  const run = useCallback(
    async (load: Load, request: () => Promise<unknown>): Promise<boolean> => {
      const failure = await request().then(
        () => undefined,
        (error) => error ?? new Error(),
      );
      // A newer load has the say over what the list shows.
      if (load.late) return !failure;
      if (showsToast.current) toast.dismiss();
      showsToast.current = false;
      if (failure) {
        setRefreshState(RefreshState.Failure);
        alert(failure.message);
        return false;
      }
      setRefreshState(store.isNoMoreData ? RefreshState.NoMoreData : RefreshState.Idle);
      return true;
    },
    [store],
  );

  const onHeaderRefresh = useCallback(() => {
    toast.loading("");
    showsToast.current = true;
    setRefreshState(RefreshState.HeaderRefreshing);
    return run(loads.begin(), () => store.reload());
  }, [store, loads, run]);

  const onFooterRefresh = useCallback(() => {
    setRefreshState(RefreshState.FooterRefreshing);
    return run(loads.join(), () => store.loadMore());
  }, [store, loads, run]);

  useEffect(() => {
    if (autoLoad) void onHeaderRefresh();
    return () => {
      loads.dispose();
      if (showsToast.current) toast.dismiss();
      showsToast.current = false;
    };
  }, [autoLoad, loads, onHeaderRefresh]);

  return [refreshState, onHeaderRefresh, onFooterRefresh];
}
