/*
 * Shows the messages of one `ChatRecordStore` as a scrolling chat, oldest row at the top. Rows
 * flow from the store through `useRows`, which turns them round and adds older pages, into the
 * `FlashList`. A `Positioning` brings the anchor or the newest message into view; until it has
 * settled, no older page is loaded, as new rows above would move the target. Each layout commit
 * feeds both helpers, and a drag ends the positioning.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { FlashList } from "@/component/list/FlashList";
import { useDrags } from "@/component/list/useDrags";
import { useOwned } from "@/component/useOwned";
import { RefreshState } from "@/core/list/refreshState";
import { ChatBubble } from "../bubble/ChatBubble";
import type { ChatRecordStore } from "../ChatRecordStore";
import type { ChatRecordMessage } from "../messages";
import { NewerControl, OlderLine, RefreshSign } from "./ListEnds";
import { Positioning } from "./Positioning";
import { usePullUp } from "./usePullUp";
import { useRows } from "./useRows";
import { isInView, type MessageListRef, viewportOf } from "./viewport";

interface MessageListProps {
  store: ChatRecordStore;
  /** Stands above the oldest message of all. */
  noMoreText: string;
  anchorLabel?: string;
  /** The anchor has come into view. */
  onLocated?: () => void;
  /** A pull at the newest end. */
  onPull?: () => void;
  /** Has to stay the same function, or every bubble re-renders. */
  onImagePress: (url: string) => void;
}

/** The older page is loaded once the top is within this fraction of the view's height. */
const NEAR_START = 0.2;
/**
 * Kept outside the component so that the list gets the same object on each render.
 */
const FROM_NEWEST = { startRenderingFromBottom: true };

/** The messages of one store, the newest at the bottom. Each first page begins a new list. */
export const MessageList = observer((props: MessageListProps) => (
  <Messages key={props.store.firstPages} {...props} />
));

const Messages = observer((props: MessageListProps) => {
  const { store, anchorLabel, onImagePress } = props;
  const list = useRef<MessageListRef>(null);
  // For one measuring pass `data` can be shorter than `store.messages`. It is cut at its lower
  // end, so an index counted from the top still means the same row.
  const { data, drawDistance, onMeasured } = useRows(store.messages, list);

  // Called from several places: by the list, when positioning settles, and when a drag begins.
  // `positioning` is declared further down, which works because this runs only from callbacks,
  // after the render has assigned it.
  const loadOlderAtStart = () => {
    if (!list.current || !positioning.isSettled || store.refreshState !== RefreshState.Idle) return;
    const { y, height } = viewportOf(list.current);
    // With a view 600 high, a page is loaded at `y` 120 or less, and also at a negative `y`, where
    // the header is in view.
    if (y <= height * NEAR_START) void store.loadMore();
  };
  const positioning: Positioning = useOwned(() => {
    // The store counts from the newest message, the rows from the oldest: of 50 messages,
    // `anchorIndex` 10 is row 39. Worked out at each call, since a new page changes the numbers.
    const anchorRow = () => store.messages.length - 1 - store.anchorIndex;
    const isAnchorInView = () =>
      !!list.current && isInView(list.current.getLayout(anchorRow()), viewportOf(list.current));
    return new Positioning({
      scroll: async () =>
        store.isAnchorMode
          ? list.current?.scrollToIndex({ index: anchorRow(), viewPosition: 0.5, animated: false })
          : list.current?.scrollToEnd({ animated: false }),
      ...(store.isAnchorMode && { isAnchorInView }),
      onLocated: () => props.onLocated?.(),
      onSettled: loadOlderAtStart,
    });
  });

  const pull = usePullUp(list, props.onPull);
  const drags = useDrags({
    ...pull,
    onScrollBeginDrag: (event) => {
      // Has to come first: it settles the positioning, and without that `loadOlderAtStart` would
      // return at once.
      positioning.interrupt();
      // After a short page the start is still in view, and the list reports that only once.
      loadOlderAtStart();
      // This handler replaces the one spread in from `pull`, so it must pass the event on, or the
      // phone's pull would never learn that a drag began at the end.
      pull.onScrollBeginDrag?.(event);
    },
  });

  const renderItem = useCallback(
    ({ item }: { item: ChatRecordMessage }) => {
      const isAnchor = item.msgId === store.anchorMessageId;
      return (
        <ChatBubble
          message={item}
          wxContactId={store.wxContactId}
          onImagePress={onImagePress}
          highlighted={isAnchor}
          highlightLabel={isAnchor ? anchorLabel : undefined}
        />
      );
    },
    [store, anchorLabel, onImagePress],
  );

  return (
    <View style={styles.frame}>
      <FlashList
        ref={list}
        data={data}
        keyExtractor={keyOf}
        renderItem={renderItem}
        drawDistance={drawDistance}
        maintainVisibleContentPosition={store.isAnchorMode ? undefined : FROM_NEWEST}
        showsVerticalScrollIndicator={false}
        overScrollMode={props.onPull ? "auto" : "never"}
        ListHeaderComponent={<OlderLine store={store} noMoreText={props.noMoreText} />}
        ListFooterComponent={<NewerControl store={store} />}
        onStartReached={loadOlderAtStart}
        onStartReachedThreshold={NEAR_START}
        onLoad={positioning.loaded}
        onCommitLayoutEffect={() => {
          onMeasured();
          // Only books a frame, or notes that an attempt is owed while a scroll runs, so nothing
          // scrolls inside the layout effect itself.
          positioning.attempt();
        }}
        onScroll={positioning.viewChanged}
        {...drags}
      />
      <RefreshSign store={store} />
    </View>
  );
});

const keyOf = (message: ChatRecordMessage) => message.msgId;

const styles = StyleSheet.create({ frame: { flex: 1, overflow: "hidden" } });
