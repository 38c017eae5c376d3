import type { FlashListRef } from "@shopify/flash-list";
import { type ReactNode, type Ref, useCallback } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { colors } from "@/core/look/colors";
import { EmptyView } from "../list/EmptyView";
import { RefreshListView, RefreshState } from "../list/RefreshListView";
import { Footer, type RefreshableProps } from "../list/useRefreshable";
import { BodyRow, type RowPlan } from "./BodyRow";
import type { Line } from "./tableState";

export interface BodyProps
  extends Pick<RefreshableProps, "refreshState" | "onHeaderRefresh" | "onFooterRefresh"> {
  /** For a table inside a scrolling page: it is as tall as its rows. Else it fills its parent. */
  inline?: boolean;
  emptyDesc?: string;
  hiddenEmpty?: boolean;
  /** Replaces the record's id in the rows' keys, which contain the row's position in any case. */
  keyExtractor?: string;
  flatListStyle?: StyleProp<ViewStyle>;
}

type TableBodyProps = BodyProps & {
  lines: readonly Line[];
  plan: RowPlan;
  listRef: Ref<FlashListRef<Line>>;
};

export function TableBody({ lines, plan, listRef, ...props }: TableBodyProps) {
  const { refreshState, keyExtractor } = props;
  const keyOf = useCallback(
    (line: Line, index: number) => `${keyExtractor ?? line.record.id}_${index}`,
    [keyExtractor],
  );
  const renderItem = useCallback(
    ({ item, index }: { item: Line; index: number }) => (
      <BodyRow {...item} index={index} plan={plan} />
    ),
    [plan],
  );
  const empty = <NoRows {...props} />;
  const footer =
    lines.length > 0 && refreshState !== undefined ? (
      <Note>
        <Footer {...props} isEmpty={false} look={FOOTER_LOOK} />
      </Note>
    ) : null;

  if (props.inline) {
    return (
      <View style={props.flatListStyle}>
        {lines.map((line, index) => (
          <BodyRow key={keyOf(line, index)} {...line} index={index} plan={plan} />
        ))}
        {lines.length === 0 && empty}
        {SAYS_IN_A_PAGE.includes(refreshState) && footer}
      </View>
    );
  }
  return (
    <View style={[styles.filling, props.flatListStyle]}>
      <RefreshListView
        listRef={listRef}
        data={lines}
        renderItem={renderItem}
        keyExtractor={keyOf}
        refreshState={refreshState}
        headFreshEnable={refreshState !== undefined}
        onHeaderRefresh={props.onHeaderRefresh}
        onFooterRefresh={props.onFooterRefresh}
        emptyInEveryState
        ListEmptyComponent={empty}
        ListFooterComponent={footer ?? <View />}
        nestedScrollEnabled
        scrollEventThrottle={16}
      />
    </View>
  );
}

/** The states whose footer has a text. In a card, a blank footer would only be a gap. */
const SAYS_IN_A_PAGE: (RefreshState | undefined)[] = [
  RefreshState.FooterRefreshing,
  RefreshState.NoMoreData,
  RefreshState.Failure,
];
const FOOTER_LOOK = { fontSize: 13, color: colors.fontLabel, indicator: colors.fontLabel };

/** Says that there is no data only when an answer has said so. */
function NoRows({ refreshState, inline, emptyDesc, hiddenEmpty, ...props }: BodyProps) {
  const { HeaderRefreshing, FooterRefreshing, Waiting, Failure } = RefreshState;
  const retry = props.onHeaderRefresh ?? props.onFooterRefresh;
  // The list's own refresh spinner shows the load.
  if (refreshState === HeaderRefreshing && !inline) return null;
  switch (refreshState) {
    case HeaderRefreshing:
    case FooterRefreshing:
    case Waiting:
      return (
        <Note>
          <EmptyView emptyViewType="LOADING" />
        </Note>
      );
    case Failure:
      return (
        <Note>
          <EmptyView
            emptyViewType="ERROR"
            containReload
            onReloadHandler={retry && (() => retry(HeaderRefreshing))}
            style={retry && styles.withRetry}
          />
        </Note>
      );
    default:
      return hiddenEmpty ? null : (
        <Note>
          <EmptyView emptyViewType="NODATA" desc={emptyDesc} />
        </Note>
      );
  }
}

/** Wrapped in a row and a cell: for a screen reader, a table contains only rows. */
const Note = ({ children }: { children: ReactNode }) => (
  <View role="row">
    <View role="cell">{children}</View>
  </View>
);

const styles = StyleSheet.create({
  filling: { flex: 1 },
  withRetry: { paddingBottom: 80 },
});
