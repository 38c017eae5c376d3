/*
 * Connects a FilteredListStore to a screen's list. A new tab or filter is written to the store
 * first and only then fetched, because the store's own methods load nothing.
 */
import type { FlashListRef } from "@shopify/flash-list";
import { useEffect, useRef } from "react";
import type { FilterRecord } from "@/component/filter/types";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import type { Id } from "@/core/reading/answer";
import type { FilteredListStore } from "./FilteredListStore";

const keyExtractor = ({ id }: { id: Id }) => String(id);

/** Loads a store's list, and reloads it from the top when its tab or filter changes. */
export function useList<Row extends { id: Id }>(store: FilteredListStore<Row>) {
  const listRef = useRef<FlashListRef<Row>>(null);
  const [refreshState, onHeaderRefresh, onFooterRefresh, reloadInPlace] = useFlatListRefresh(store);
  // Runs when the screen unmounts, and also for the old store if another one is passed in.
  useEffect(() => () => store.dispose(), [store]);

  const refreshFromTop = () => {
    listRef.current?.scrollToOffset({ offset: 0, animated: false });
    void onHeaderRefresh();
  };
  return {
    /** For `RefreshListView`. */
    list: { listRef, keyExtractor, refreshState, onHeaderRefresh, onFooterRefresh },
    refreshFromTop,
    reloadInPlace,
    onChangeTab({ key }: { key: string }) {
      // Pressing the tab already shown neither scrolls nor reloads.
      if (key === store.tabState) return;
      store.showTab(key);
      refreshFromTop();
    },
    setFilter(values: FilterRecord, raw: FilterRecord) {
      store.confirmFilter(values, raw);
      refreshFromTop();
    },
  };
}
