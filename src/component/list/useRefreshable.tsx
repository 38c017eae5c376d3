import { type ComponentType, type ReactElement, useRef } from "react";
import {
  ActivityIndicator,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { RefreshState } from "@/core/list/refreshState";
import { deviceInfo } from "@/core/platform/device";
import { Text } from "../Text";
import { EmptyView } from "./EmptyView";
import { type Drags, useDrags } from "./useDrags";
import { useNextPage } from "./useNextPage";

export interface RefreshableProps {
  /** Owned by the caller; the list asks for changes and never makes them. */
  refreshState?: RefreshState;
  onHeaderRefresh?: (state: RefreshState) => unknown;
  /** Asks for the next page: at the end of the rows, or when the failure footer is pressed. */
  onFooterRefresh?: ((state: RefreshState) => unknown) & { retryAtEnd?: boolean };
  headFreshEnable?: boolean;
  /**
   * Asks for a failed page again when the user next pulls the list to its end. The footer handler
   * of `useFlatListRefresh` turns this on.
   */
  retryAtEnd?: boolean;
  footerRefreshingText?: string;
  footerFailureText?: string;
  footerNoMoreDataText?: string;
  footerContainerStyle?: StyleProp<ViewStyle>;
  footerTextStyle?: StyleProp<TextStyle>;
  ListFooterComponent?: ReactElement | ComponentType | null;
  /**
   * Says that the list is empty (by default "暂无数据"; null shows nothing), so it is shown only
   * after an answer. The list itself shows that it is loading or has failed.
   */
  ListEmptyComponent?: ReactElement | ComponentType | null;
  /** Shows `ListEmptyComponent` also while the list loads and after a failure. */
  emptyInEveryState?: boolean;
  /** An empty list that fails to load offers the error view's "重试", not the footer's link. */
  retryButton?: boolean;
  onScrollFunc?: (event: NativeScrollEvent) => void;
}

export interface FooterLook {
  fontSize: number;
  color: string;
  indicator: string;
}

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/**
 * What both lists share: pull to refresh, load more at the end, and show the state in the footer. A
 * list with sections isn't empty while it has a section, even one without rows.
 */
export function useRefreshable(
  props: RefreshableProps & Drags,
  rows: number,
  look: FooterLook,
  isEmpty = rows === 0,
) {
  const { refreshState, onHeaderRefresh, onFooterRefresh } = props;
  const { HeaderRefreshing, FooterRefreshing } = RefreshState;
  const nextPage = useNextPage({
    refreshState,
    rows,
    isEmpty,
    retryAtEnd: props.retryAtEnd ?? onFooterRefresh?.retryAtEnd ?? false,
    ask: () => onFooterRefresh?.(FooterRefreshing),
  });

  const lastOffset = useRef(0);
  const isTouched = useRef(false);
  // A re-render discards the movement so far.
  lastOffset.current = 0;
  isTouched.current = false;

  /** Unlike `lastOffset`, this survives a re-render. */
  const offsetBefore = useRef(0);
  const drags = useDrags({
    onScrollBeginDrag: (event) => {
      nextPage.onUserMove();
      props.onScrollBeginDrag?.(event);
    },
    // A pull at the very end scrolls nothing, so there is no `onScroll`.
    onScrollEndDrag: (event) => {
      if (distanceToEnd(event.nativeEvent) <= 1) nextPage.onAtEnd();
      props.onScrollEndDrag?.(event);
    },
    onTouchEnd: (event) => {
      isTouched.current = false;
      props.onTouchEnd?.(event);
    },
  });

  return {
    isRefreshing: refreshState === HeaderRefreshing,
    onRefresh: () => {
      const isBusy = refreshState === HeaderRefreshing || refreshState === FooterRefreshing;
      if (props.headFreshEnable !== false && !isBusy) onHeaderRefresh?.(HeaderRefreshing);
    },
    onEndReached: nextPage.onEndReached,
    onTouchStart: () => {
      isTouched.current = true;
    },
    /** Spread these after the caller's props: they call the caller's own handlers. */
    drags,
    onScroll: ({ nativeEvent: event }: ScrollEvent) => {
      const offset = event.contentOffset.y;
      const hasGrown = offset > lastOffset.current;
      lastOffset.current = offset;
      const distance = distanceToEnd(event);
      if (distance <= 1) nextPage.onAtEnd();
      else if (offset < offsetBefore.current) nextPage.onUserMove();
      offsetBefore.current = offset;
      const isHeld = isTouched.current || deviceInfo().os === "android";
      const loadsOn = nextPage.mayLoadMore && onFooterRefresh !== undefined;
      if (isHeld && hasGrown && distance <= 0.1 && loadsOn) return;
      props.onScrollFunc?.(event);
    },
    empty: emptyView(props),
    footer: props.ListFooterComponent ?? <Footer {...props} isEmpty={isEmpty} look={look} />,
  };
}

/** How much further the list can scroll. */
export function distanceToEnd(event: NativeScrollEvent): number {
  const { contentSize, contentInset, layoutMeasurement, contentOffset } = event;
  const end = contentSize.height + (contentInset?.bottom ?? 0) - layoutMeasurement.height;
  return end - contentOffset.y;
}

function emptyView(props: RefreshableProps) {
  const { refreshState, ListEmptyComponent: own, emptyInEveryState, retryButton } = props;
  if (emptyInEveryState) return own;
  switch (refreshState) {
    // The refresh control or the footer shows the load.
    case RefreshState.HeaderRefreshing:
    case RefreshState.FooterRefreshing:
      return null;
    case RefreshState.Waiting:
      return <EmptyView emptyViewType="LOADING" style={styles.empty} />;
    case RefreshState.Failure:
      return (
        <EmptyView
          emptyViewType="ERROR"
          containReload={retryButton}
          onReloadHandler={() => props.onHeaderRefresh?.(RefreshState.HeaderRefreshing)}
          style={[styles.empty, retryButton && styles.aboveButton]}
        />
      );
    default:
      return own === undefined ? <EmptyView emptyViewType="NODATA" style={styles.empty} /> : own;
  }
}

type FooterProps = RefreshableProps & { isEmpty: boolean; look: FooterLook };

export function Footer({ isEmpty, look, ...props }: FooterProps) {
  const box = [styles.footer, props.footerContainerStyle];
  const text = [{ fontSize: look.fontSize, color: look.color }, props.footerTextStyle];
  switch (props.refreshState) {
    case RefreshState.HeaderRefreshing:
      // At the end of a list that keeps its rows, they would move by its height.
      return isEmpty ? null : <View style={box} />;
    case RefreshState.Idle:
    case RefreshState.Waiting:
      return <View style={box} />;
    case RefreshState.FooterRefreshing:
      return (
        <View style={box} role="status">
          <ActivityIndicator size="small" color={look.indicator} />
          <Text style={[text, styles.beside]}>{props.footerRefreshingText ?? "加载中…"}</Text>
        </View>
      );
    case RefreshState.NoMoreData:
      return (
        <View style={box}>
          {!isEmpty && <Text style={text}>{props.footerNoMoreDataText ?? "已加载全部数据"}</Text>}
        </View>
      );
    case RefreshState.Failure:
      if (isEmpty && props.retryButton) return null;
      return (
        <Pressable
          role="button"
          style={box}
          onPress={() => props.onFooterRefresh?.(RefreshState.FooterRefreshing)}
        >
          <Text style={text}>{props.footerFailureText ?? "点击重新加载"}</Text>
        </Pressable>
      );
    default:
      return null;
  }
}

const styles = StyleSheet.create({
  footer: {
    height: 44,
    padding: 10,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
  },
  beside: { marginLeft: 7 },
  /** So that the footer, with its link to try again, follows directly. */
  empty: { flexGrow: 0 },
  aboveButton: { paddingBottom: 80 },
});
