import { reaction } from "mobx";
import { useCallback, useEffect, useMemo, useRef, useState, useSyncExternalStore } from "react";
import { LatestLoads } from "@/core/async/latest";
import type { Page, PagedStore } from "@/core/list/Paging";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { alert } from "../alert/AppAlert";

interface Options {
  /** Loads on mount. On by default, but only if no options are given at all. */
  autoLoad?: boolean;
  /** No loading toast and no alert: the list alone shows what happens. */
  quiet?: boolean;
}

type Refresh = () => Promise<boolean>;

const { HeaderRefreshing, FooterRefreshing } = RefreshState;

/**
 * Connects a refreshable list to a paged store and shows failures to the user. Returns the list's
 * state, its header handler, its footer handler, and a reload after an action on a row, which keeps
 * the reader's place; all three tell whether their load succeeded. The state also follows loads that
 * were started on the store directly.
 */
export function useFlatListRefresh(
  store: PagedStore,
  { autoLoad, quiet }: Options = { autoLoad: true },
): [RefreshState, Refresh, Refresh, Refresh] {
  // The first load begins with the screen, and so does its indicator.
  const [ownLoad, setOwnLoad] = useState(autoLoad ? HeaderRefreshing : undefined);
  const storeState = useStoreState(store);
  const loads = useRef(new LatestLoads()).current;
  const showsToast = useRef(false);

  const run = useCallback(
    async (page: Page, keepsPlace = false): Promise<boolean> => {
      const isFirst = page === "first";
      const load = isFirst ? loads.begin() : loads.join();
      if (isFirst && !quiet) {
        toast.loading("");
        showsToast.current = true;
      }
      setOwnLoad(isFirst ? HeaderRefreshing : FooterRefreshing);
      const failure = await (isFirst ? store.reload(keepsPlace) : store.loadMore()).then(
        () => undefined,
        (error) => error ?? new Error(),
      );
      // A newer load decides what the list shows.
      if (load.late) return !failure;
      if (showsToast.current) toast.dismiss();
      showsToast.current = false;
      // A store's own `reload` or `loadMore` can fail outside its paging.
      if (failure) store.paging.fail(page);
      setOwnLoad(undefined);
      if (failure && !quiet) alert(failureText(failure, "加载失败，请重试"));
      return !failure;
    },
    [store, loads, quiet],
  );

  const onHeaderRefresh = useCallback<Refresh>(() => run("first"), [run]);
  const reloadInPlace = useCallback<Refresh>(() => run("first", true), [run]);
  const onFooterRefresh = useMemo(
    () => Object.assign(() => run(store.paging.failed ?? "next", true), { retryAtEnd: true }),
    [store, run],
  );

  useEffect(() => {
    if (autoLoad) void onHeaderRefresh();
    return () => {
      loads.dispose();
      setOwnLoad(undefined);
      if (showsToast.current) toast.dismiss();
      showsToast.current = false;
    };
  }, [autoLoad, loads, onHeaderRefresh]);

  return [ownLoad ?? storeState, onHeaderRefresh, onFooterRefresh, reloadInPlace];
}

function useStoreState(store: PagedStore): RefreshState {
  const read = useCallback(() => store.paging.refreshState(store.isNoMoreData), [store]);
  const subscribe = useCallback((onChange: () => void) => reaction(read, onChange), [read]);
  return useSyncExternalStore(subscribe, read);
}
