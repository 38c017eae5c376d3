/*
 * Draws either a plain or a sectioned list with the same refreshing, empty view and footer.
 * `useRefreshable` turns the shared props and the row count into handlers and elements, which are
 * then passed to the list that `mode` selects. Both kinds share one set of defaults.
 */
import { memo, type Ref } from "react";
import {
  type FlatListProps,
  SectionList,
  type SectionListData,
  type SectionListProps,
} from "react-native";
import { theme } from "../theme";
import { FlatList } from "./FlatList";
import { RefreshControl } from "./RefreshControl";
import { type RefreshableProps, useRefreshable } from "./useRefreshable";

/**
 * Left out of the library's props because they are declared anew here or in `RefreshableProps`, or
 * are set by the list itself.
 */
type Own =
  "data" | "sections" | "ListEmptyComponent" | "ListFooterComponent" | "refreshing" | "onRefresh";

interface FlatProps<Row> extends Omit<FlatListProps<Row>, Own>, RefreshableProps {
  /**
   * May be left out, so any list without a `mode` is a plain one.
   */
  mode?: "FlatList";
  data?: readonly Row[];
  listRef?: Ref<FlatList<Row>>;
}

interface SectionProps<Row, Section>
  extends Omit<SectionListProps<Row, Section>, Own>,
    RefreshableProps {
  mode: "SectionList";
  sections?: readonly SectionListData<Row, Section>[];
  listRef?: Ref<SectionList<Row, Section>>;
}

export type ListProps<Row, Section> = FlatProps<Row> | SectionProps<Row, Section>;

/** A refreshable list with sections, or a short plain one; for long ones use `RefreshListView`. */
function ListOf<Row, Section = object>(props: ListProps<Row, Section>) {
  const rows = (props.mode === "SectionList" ? props.sections : props.data) ?? [];
  // The count is of rows, while the last argument looks at sections: two sections without rows
  // give 0 and false.
  const { isRefreshing, onRefresh, empty, footer, drags, ...handlers } = useRefreshable(
    props,
    props.mode === "SectionList" ? rowsIn(props.sections) : rows.length,
    LOOK,
    rows.length === 0,
  );
  // Spread before the caller's props, so these are defaults that a caller can replace. A
  // `contentContainerStyle` from outside replaces the whole object, including `flexGrow`. `drags`,
  // the empty view and the footer come later and can't be replaced.
  const own = {
    ...handlers,
    onEndReachedThreshold: 0.2,
    keyboardShouldPersistTaps: "handled" as const,
    refreshControl: <RefreshControl refreshing={isRefreshing} onRefresh={onRefresh} />,
    contentContainerStyle: {
      flexGrow: 1,
      ...(rows.length === 0 && {
        justifyContent: props.ListHeaderComponent
          ? ("space-between" as const)
          : ("center" as const),
      }),
    },
  };
  if (props.mode === "SectionList") {
    const { listRef, sections = [], ...others } = props;
    return (
      <SectionList<Row, Section>
        {...own}
        {...others}
        {...drags}
        ListEmptyComponent={empty}
        ListFooterComponent={footer}
        ref={listRef}
        sections={sections}
      />
    );
  }
  const { listRef, data = [], ...others } = props;
  return (
    <FlatList<Row>
      {...own}
      {...others}
      {...drags}
      ListEmptyComponent={empty}
      ListFooterComponent={footer}
      ref={listRef}
      data={data}
    />
  );
}

/**
 * Sections with 2, 0 and 3 rows give 5; no sections give 0.
 */
const rowsIn = (sections: readonly { data: readonly unknown[] }[] = []): number =>
  sections.reduce((sum, { data }) => sum + data.length, 0);

const LOOK = {
  fontSize: theme.font.subhead,
  color: theme.color.textSecondary,
  indicator: theme.color.textSecondary,
};

/**
 * `memo` would lose the type parameters, hence the cast. It compares props shallowly, so rows
 * changed inside the same array don't redraw the list.
 */
export const List = memo(ListOf) as typeof ListOf;
