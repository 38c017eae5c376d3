import type { FlashListProps, FlashListRef } from "@shopify/flash-list";
import { memo, type RefObject, useRef } from "react";
import { StyleSheet } from "react-native";
import { FlashList } from "./FlashList";
import { RefreshControl } from "./RefreshControl";
import { type RefreshableProps, useRefreshable } from "./useRefreshable";

export { RefreshState } from "@/core/list/refreshState";

export interface RefreshListViewProps<Row>
  extends Omit<
      FlashListProps<Row>,
      "data" | "ListEmptyComponent" | "ListFooterComponent" | "onRefresh" | "refreshing"
    >,
    RefreshableProps {
  data?: readonly Row[];
  listRef?: RefObject<FlashListRef<Row> | null>;
  /**
   * Holds the row in view in its place when rows above it come or go. Only at its very top does the
   * list stay there instead, so that a new first row shows.
   */
  holdsRowInView?: boolean;
}

/**
 * The list of most screens. It renders only the visible rows and recycles them: keep a row's own
 * state (a swipe, an opened text) with its record, or reset it with `useRecyclingState`. Every row
 * re-renders when `renderItem` is a new function, so define it outside the component or in
 * `useCallback`.
 */
function RefreshListViewOf<Row>({
  data = [],
  listRef,
  holdsRowInView,
  ...props
}: RefreshListViewProps<Row>) {
  const { isRefreshing, onRefresh, empty, footer, drags, ...handlers } = useRefreshable(
    props,
    data.length,
    LOOK,
  );
  const ownRef = useRef<FlashListRef<Row>>(null);
  const list = listRef ?? ownRef;
  const offset = useRef(0);
  if (holdsRowInView && offset.current <= 0) list.current?.prepareForLayoutAnimationRender();
  return (
    <FlashList<Row>
      {...handlers}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        handlers.onScroll(event);
      }}
      onEndReachedThreshold={0.2}
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={holdsRowInView ? undefined : STAY_AT_OFFSET}
      contentContainerStyle={data.length === 0 ? styles.empty : undefined}
      {...props}
      {...drags}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      ref={list}
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
      data={data}
    />
  );
}

const styles = StyleSheet.create({ empty: { flexGrow: 1, justifyContent: "center" } });

/** By default, the list scrolls along when a reload or a sort moves its top row. */
const STAY_AT_OFFSET = { disabled: true };

const LOOK = { fontSize: 13, color: "#333", indicator: "#666" };

export const RefreshListView = memo(RefreshListViewOf) as typeof RefreshListViewOf;
