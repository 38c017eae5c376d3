/*
 * Shows a picker screen: a search field, rows in letter sections and, for a multiple choice, a
 * confirm button. The route's parameters are checked first, and the inner component is mounted
 * only if they are usable. It creates a store, loads it in an effect and redraws as the store
 * changes. A press on a row either answers through `onPressOneItem` at once or flips a mark in the
 * store, and the confirm button then passes on the marked rows together.
 */
import { observer } from "mobx-react-lite";
import { memo, useCallback, useEffect, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { toastFailure } from "@/core/look/toastFailure";
import { asText, asTextOrEmpty, isRecord } from "@/core/reading/answer";
import { LinearGradientButton } from "../button/LinearGradientButton";
import { NavigationHeader } from "../Header";
import { EmptyView } from "../list/EmptyView";
import { SearchBar } from "../search/SearchBar";
import { Text } from "../Text";
import { theme } from "../theme";
import { ROW_HEIGHT, Tick } from "./OptionViews";
import type { OptionValue } from "./option";
import { type SearchListItem, type SearchListRow, SearchListStore } from "./SearchListStore";
import { SectionedList } from "./SectionedList";
import { IFromType, type SearchListSources } from "./searchListSources";

export interface SearchListRoute {
  item: SearchListItem;
  itemKey: string;
  /**
   * Gets the value and name, joined by "," if there are several, and has to close the picker. For
   * the key "staff", a multiple choice is passed as records.
   */
  onPressOneItem(key: string, value: OptionValue | SearchListRow[], name?: string): void;
  /** Rows that are marked at the start. */
  defaultData?: object[];
}

interface SearchListViewProps {
  navigation: { goBack(): void };
  /**
   * Partial because a caller may leave out any of it; `SearchListView` checks what it can't do
   * without.
   */
  route: { params?: Partial<SearchListRoute> };
  /** Replaces the server's lists in tests and in the gallery. */
  sources?: SearchListSources;
}

/** Picks staff, markets or dictionary values from a list in letter sections. */
export function SearchListView({ navigation, route, sources }: SearchListViewProps) {
  const { item, itemKey = "", onPressOneItem, defaultData } = route.params ?? {};
  // Without an item there is nothing to load, and without the callback a choice would go nowhere,
  // so the error view is shown instead.
  const isUsable = isRecord(item) && typeof onPressOneItem === "function";
  // The store reads a field from each of these entries, which would throw on null or undefined.
  const marked = Array.isArray(defaultData) ? defaultData.filter(isRecord) : [];
  return (
    <>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={isUsable ? asText(item.title) : undefined}
      />
      {isUsable ? (
        <Picker {...{ item, itemKey, onPressOneItem, sources }} defaultData={marked} />
      ) : (
        <EmptyView emptyViewType="ERROR" />
      )}
    </>
  );
}

type PickerProps = Required<SearchListRoute> & { sources: SearchListSources | undefined };

const Picker = observer((props: PickerProps) => {
  const { item, itemKey, onPressOneItem, defaultData, sources } = props;
  // The store is kept while the picker stays mounted, so later props don't rebuild it. `item` also
  // serves as the parameters of the source's call, and undefined `sources` let the store fall back
  // to its default ones.
  const [store] = useState(() => new SearchListStore(item.fromType, defaultData, item, sources));

  useEffect(() => {
    // The store rethrows a failed load after noting it in `hasFailed`, so the user gets a toast as
    // well as the failure view.
    store.reloaddataSource().catch(toastFailure);
    // Can be passed without its object because the store is created with `autoBind`.
    return store.dispose;
  }, [store]);

  const press = useCallback(
    (row: SearchListRow) => {
      // The store replaces the marked row by a copy and leaves the others alone, so only this
      // row's memo is passed over. The copy also brings the new `selected` value to the next
      // press.
      if (item.isMulti) store.setDataSelected(row, !row.selected);
      else onPressOneItem(itemKey, row.val, row.name);
    },
    [store, item, itemKey, onPressOneItem],
  );
  const confirm = () => {
    // Taken from all loaded rows and not just from those shown, so marks that a search hides are
    // passed on too. They come in list order, not in the order of the presses.
    const rows = store.selectedRows;
    if (itemKey === "staff") onPressOneItem(itemKey, rows);
    else {
      // Rows with the values 3 and 5 give "3,5". Without any marks, both the value and the name
      // are empty strings.
      const joined = (field: "val" | "name") => rows.map((row) => row[field]).join(",");
      onPressOneItem(itemKey, joined("val"), joined("name"));
    }
  };
  // Serves both the pull at the top and the reload button. The store ignores a call while a
  // refresh is running.
  const refresh = useCallback(() => void store.refresh().catch(toastFailure), [store]);

  // Keeps its identity between renders. Typing redraws the picker because `namevalue` changes, and
  // a new function here would make the memoized list redraw with it.
  const renderRow = useCallback(
    (row: SearchListRow) => (
      <Row
        row={row}
        isMulti={item.isMulti === true}
        withClaims={item.fromType === IFromType.publicDistributeStaff}
        onPress={press}
      />
    ),
    [item, press],
  );

  // Used only if a load failed with no rows loaded; after a failed refresh the old rows stay. A
  // reload from here sets `isWaiting` again, so the loading view takes its place.
  const failure = <EmptyView emptyViewType="ERROR" containReload onReloadHandler={refresh} />;
  return (
    <View style={styles.page}>
      <SearchBar
        value={store.namevalue}
        placeholder={`请输入${asTextOrEmpty(item.title)}名称`}
        placeholderTextColor={colors.fontGray}
        inputColor={colors.fontBase}
        style={styles.search}
        onChangeText={store.setNamevalue}
        onEndEditing={store.endEditing}
      />
      <SectionedList
        sections={store.shown}
        searched={store.searched}
        letters={store.letters}
        lineHeight={ROW_HEIGHT}
        renderOption={renderRow}
        empty={store.isWaiting ? LOADING : store.hasFailed ? failure : EMPTY}
        refreshState={store.refreshStatus}
        onHeaderRefresh={refresh}
      />
      {item.isMulti && (
        <View style={styles.footer}>
          <LinearGradientButton style={styles.confirm} onPress={confirm} />
        </View>
      )}
    </View>
  );
});

interface RowProps {
  row: SearchListRow;
  isMulti: boolean;
  withClaims: boolean;
  onPress: (row: SearchListRow) => void;
}

const Row = memo(function Row({ row, isMulti, withClaims, onPress }: RowProps) {
  // The count is turned into text first because the number 0 is falsy and would be left out, while
  // "0" is shown.
  const claims = withClaims && asText(row.claimNum);
  return (
    <Pressable
      role={isMulti ? "checkbox" : "button"}
      aria-checked={isMulti ? row.selected : undefined}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={() => onPress(row)}
    >
      <Text numberOfLines={1} style={styles.name}>
        {row.name}
        {claims && <Text style={styles.claims}>{`  (已分配${claims}条)`}</Text>}
      </Text>
      {isMulti && row.selected && <Tick />}
    </Pressable>
  );
});

/**
 * Created once, like `LOADING`, so that the list's `empty` prop doesn't change with each render.
 */
const EMPTY = <EmptyView />;
const LOADING = <EmptyView emptyViewType="LOADING" />;

/**
 * The row height has to equal the list's `lineHeight`, since offsets are computed and not
 * measured: the third row below the first title starts at 30 + 2 × 44 = 118. With another height,
 * letters would jump to the wrong place.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bgWhite },
  search: { marginVertical: 8, backgroundColor: colors.bgF7 },
  row: {
    height: ROW_HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: theme.space.l,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  pressed: { backgroundColor: theme.color.page },
  name: { flexShrink: 1, fontSize: theme.font.body, color: colors.fontBase },
  claims: { fontSize: theme.font.caption, color: colors.fontGray },
  confirm: { height: 44 },
  footer: {
    padding: theme.space.m,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
  },
});
