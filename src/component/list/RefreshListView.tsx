import type { FlashListProps, FlashListRef } from "@shopify/flash-list";
import { observer } from "mobx-react-lite";
import { type Ref, useEffect, useLayoutEffect, useRef } from "react";
import { StyleSheet } from "react-native";
import { FlashList } from "./FlashList";
import { movePause } from "./movePause";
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
  listRef?: Ref<FlashListRef<Row>>;
  /**
   * Names a list that changes by itself: the row in view stays in its place when rows above it come
   * or go. Only at its very top does the list stay there instead, so that a new first row shows.
   * Just after its rows have moved, a touch only scrolls. Under another name it begins at its top. It
   * takes no `listRef`.
   */
  liveList?: string;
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
  liveList,
  ...props
}: RefreshListViewProps<Row>) {
  const { isRefreshing, onRefresh, empty, footer, drags, ...handlers } = useRefreshable(
    props,
    data.length,
    LOOK,
  );
  const list = useRef<FlashListRef<Row>>(null);
  const isLive = liveList !== undefined;
  const offset = useRef(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each live list begins at its top
  useEffect(() => {
    if (!isLive) return;
    // New rows may come before the list reports that it has scrolled.
    offset.current = 0;
    list.current?.scrollToTop({ animated: false });
  }, [liveList]);
  if (isLive && offset.current <= 0) list.current?.prepareForLayoutAnimationRender();
  const drawn = useRef<{ liveList?: string; keys: unknown[] }>({ keys: [] });
  useLayoutEffect(() => {
    if (!isLive) return;
    const keys = data.map((row, index) => props.keyExtractor?.(row, index));
    const before = drawn.current;
    drawn.current = { liveList, keys };
    // Under another name the user has chosen other rows, and more rows at the end move none.
    const haveMoved = before.keys.some((key, index) => key !== keys[index]);
    if (haveMoved && before.liveList === liveList) movePause.begin();
  });
  const { contentContainerStyle = data.length === 0 ? styles.empty : undefined } = props;
  return (
    <FlashList<Row>
      {...handlers}
      onScroll={(event) => {
        offset.current = event.nativeEvent.contentOffset.y;
        handlers.onScroll(event);
      }}
      onEndReachedThreshold={0.2}
      keyboardShouldPersistTaps="handled"
      maintainVisibleContentPosition={isLive ? undefined : STAY_AT_OFFSET}
      {...props}
      {...drags}
      contentContainerStyle={[contentContainerStyle, isLive && movePause.isOn && styles.paused]}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      ref={isLive ? list : listRef}
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />}
      data={data}
    />
  );
}

const styles = StyleSheet.create({
  empty: { flexGrow: 1, justifyContent: "center" },
  paused: { pointerEvents: "none" },
});

/** By default, the list scrolls along when a reload or a sort moves its top row. */
const STAY_AT_OFFSET = { disabled: true };

const LOOK = { fontSize: 13, color: "#333", indicator: "#666" };

export const RefreshListView = observer(RefreshListViewOf) as typeof RefreshListViewOf;
