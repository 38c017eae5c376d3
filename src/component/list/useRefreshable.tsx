import { type ComponentType, type ReactElement, useEffect, useRef } from "react";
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

export interface RefreshableProps {
  /** Owned by the caller; the list asks for changes and never makes them. */
  refreshState?: RefreshState;
  onHeaderRefresh?: (state: RefreshState) => unknown;
  /** Asks for the next page: at the end of the rows, or when the failure footer is pressed. */
  onFooterRefresh?: (state: RefreshState) => unknown;
  headFreshEnable?: boolean;
  /** Asks for a failed page again when the user pulls the list to its end; the footer says so. */
  retryAtEnd?: boolean;
  footerRefreshingText?: string;
  footerFailureText?: string;
  footerNoMoreDataText?: string;
  footerContainerStyle?: StyleProp<ViewStyle>;
  footerTextStyle?: StyleProp<TextStyle>;
  ListFooterComponent?: ReactElement | ComponentType | null;
  /** Without it the list itself says that it loads, has failed or is empty; null leaves it blank. */
  ListEmptyComponent?: ReactElement | ComponentType | null;
  onScrollFunc?: (event: NativeScrollEvent) => void;
}

export interface FooterLook {
  fontSize: number;
  color: string;
  indicator: string;
}

/** What both lists do alike: pull, load on at the end, and say in the footer how far they are. */
export function useRefreshable(props: RefreshableProps, rows: number, look: FooterLook) {
  const { refreshState, onHeaderRefresh, onFooterRefresh } = props;
  const { Idle, HeaderRefreshing, FooterRefreshing, Failure } = RefreshState;
  const mayLoadMore = rows > 0 && refreshState === Idle;

  const lastOffset = useRef(0);
  const isTouched = useRef(false);
  // A list that is drawn again forgets the movement so far.
  lastOffset.current = 0;
  isTouched.current = false;

  const wasAtEnd = useRef(false);
  const retry = () => {
    const mayRetry = props.retryAtEnd && rows > 0 && refreshState === Failure;
    if (mayRetry) onFooterRefresh?.(FooterRefreshing);
  };

  /** The list says only once that its end is reached; while a load runs that would be lost. */
  const missedEnd = useRef(false);
  const rowsAtLastLoad = useRef(-1);
  const loadMore = () => {
    // A list emptied for a reload is at its end too, and that means nothing.
    missedEnd.current = rows > 0 && !mayLoadMore;
    if (!mayLoadMore || !onFooterRefresh) return;
    rowsAtLastLoad.current = rows;
    onFooterRefresh(FooterRefreshing);
  };
  useEffect(() => {
    // Without new rows the last page has failed: then the next try is the user's.
    if (missedEnd.current && mayLoadMore && rows !== rowsAtLastLoad.current) loadMore();
  });

  return {
    isRefreshing: refreshState === HeaderRefreshing,
    onRefresh: () => {
      const isBusy = refreshState === HeaderRefreshing || refreshState === FooterRefreshing;
      if (props.headFreshEnable !== false && !isBusy) onHeaderRefresh?.(HeaderRefreshing);
    },
    onEndReached: loadMore,
    onTouchStart: () => {
      isTouched.current = true;
    },
    onTouchEnd: () => {
      isTouched.current = false;
    },
    /** A pull at the very end moves nothing on Android: there is no `onScroll` then. */
    onScrollEndDrag: ({ nativeEvent: event }: NativeSyntheticEvent<NativeScrollEvent>) => {
      if (event.contentOffset.y + 1 >= endOf(event)) retry();
    },
    onScroll: ({ nativeEvent: event }: NativeSyntheticEvent<NativeScrollEvent>) => {
      const offset = event.contentOffset.y;
      const hasGrown = offset > lastOffset.current;
      lastOffset.current = offset;
      const end = endOf(event);
      const isAtEnd = offset + 1 >= end;
      if (isAtEnd && !wasAtEnd.current) retry();
      wasAtEnd.current = isAtEnd;
      const isHeld = isTouched.current || deviceInfo().os === "android";
      const loadsOn = mayLoadMore && onFooterRefresh !== undefined;
      if (isHeld && hasGrown && offset + 0.1 >= end && loadsOn) return;
      props.onScrollFunc?.(event);
    },
    empty:
      props.ListEmptyComponent === undefined ? emptyView(refreshState) : props.ListEmptyComponent,
    footer: props.ListFooterComponent ?? <Footer {...props} isEmpty={rows === 0} look={look} />,
  };
}

/** How far a list scrolls. */
const endOf = ({ contentSize, contentInset, layoutMeasurement }: NativeScrollEvent): number =>
  contentSize.height + (contentInset?.bottom ?? 0) - layoutMeasurement.height;

/** While it loads the list's own indicators say so. */
function emptyView(refreshState: RefreshState | undefined): ReactElement | null {
  const { HeaderRefreshing, FooterRefreshing, Failure } = RefreshState;
  if (refreshState === HeaderRefreshing || refreshState === FooterRefreshing) return null;
  const type = refreshState === Failure ? "ERROR" : "NODATA";
  return <EmptyView emptyViewType={type} style={styles.empty} />;
}

type FooterProps = RefreshableProps & { isEmpty: boolean; look: FooterLook };

function Footer({ isEmpty, look, ...props }: FooterProps) {
  const box = [styles.footer, props.footerContainerStyle];
  const text = [{ fontSize: look.fontSize, color: look.color }, props.footerTextStyle];
  switch (props.refreshState) {
    case RefreshState.Idle:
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
      return (
        <Pressable
          accessibilityRole="button"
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
  /** The footer, with its way to try again, follows at once. */
  empty: { flexGrow: 0 },
});
