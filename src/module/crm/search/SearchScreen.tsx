/*
 * The customer search screen: a search field laid over the header, and below it either the results
 * or the history of searches. The store decides which of the two is shown and holds the texts; the
 * refresh hook loads its pages and reports their state to the list. The search key, the button and
 * a history chip all go through the same `search` function, which sets the keyword before it
 * starts the load. Emptying the field brings the history back.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useMemo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { Icon } from "@/component/Icon";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { SearchBar } from "@/component/search/SearchBar";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { hideKeyboard } from "@/core/platform/keyboard";
import { asCallback, asRecord, asText } from "@/core/reading/answer";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { ResultItem } from "./ResultItem";
import { SearchHistory } from "./SearchHistory";
import { SearchPageStore, type SearchRow } from "./SearchPageStore";
import { searchApiOpts } from "./searchKeys";

/**
 * The route may be opened without params. Reading them must still give an object, since its fields
 * are used below without a check.
 */
const readParams = asRecord({
  placeholder: asText,
  searchProps: asRecord({}),
  onClickCell: asCallback<[row: SearchRow]>,
});

/**
 * A row without an id falls back to its position, such as "row-3". The prefix keeps it apart from
 * a real id of 3.
 */
const keyExtractor = (row: SearchRow, index: number) => String(row.id ?? `row-${index}`);

export const SearchScreen = observer(function SearchScreen({
  navigation,
  route,
}: ScreenProps<"SearchScreen">) {
  // Stays the same object until the route gets new params, because the effect and renderItem below
  // depend on its identity.
  const params = useMemo(() => readParams(route.params), [route.params]);
  // The customer list is passed explicitly, as the store would otherwise search opportunities.
  const store = useOwned(() => new SearchPageStore(searchApiOpts.formal, params.searchProps));
  const [refreshState, onHeaderRefresh, onFooterRefresh] = useFlatListRefresh(store, {});
  // biome-ignore lint/correctness/useExhaustiveDependencies: opened again, it reads the history again
  useEffect(() => void store.getSearchHistory(), [store, params]);

  // Read during render, so the observer renders again as the text changes. It is also a dependency
  // of renderItem, which gives the rows a new function and with it the new highlight.
  const { searchValue } = store;
  const renderItem = useCallback(
    ({ item }: { item: SearchRow }) => (
      <ResultItem data={item} searchValue={searchValue} onPress={params.onClickCell} />
    ),
    [searchValue, params],
  );
  // Also called with the text of a history chip, which store.search puts into the field.
  const search = (text: string) => {
    // Comes before the refresh because a load with reset takes its keyword from the store's
    // searchValue. With an empty keyword it stops here: the keyboard stays open and nothing is
    // loaded.
    if (!store.search(text)) return;
    hideKeyboard();
    void onHeaderRefresh();
  };
  // Used for the keyboard's search key alone. The button and the history chips call `search`
  // directly and so don't record the event.
  const onSearchKey = () => {
    search(store.searchValue);
    // `search` has put the text in the store by now, so an empty search isn't recorded.
    if (store.searchValue) mdByEventType(EventList.quickSearch);
  };

  // The header is there for its height and background. Its left item is switched off because the
  // row laid over it brings its own back button beside the field.
  return (
    <GradientContainer>
      <View>
        <NavigationHeader
          navigation={navigation}
          backgroundColor="transparent"
          navigationLeftItem={null}
        />
        <View style={styles.row}>
          <Pressable
            role="button"
            aria-label="返回"
            style={styles.back}
            onPress={() => navigation.goBack()}
          >
            <Icon name="left" size={26} color={theme.color.text} />
          </Pressable>
          <View style={styles.field}>
            <SearchBar
              autoFocus
              showSearchIcon={false}
              value={searchValue}
              placeholder={params.placeholder || "搜索名称、手机号、微信号"}
              placeholderTextColor={colors.fontGray}
              inputColor={theme.color.text}
              style={styles.input}
              onChangeText={store.type}
              onSubmit={onSearchKey}
            />
            <Text aria-hidden style={styles.divider}>
              丨
            </Text>
            <Pressable
              role="button"
              style={styles.button}
              onPress={() => search(store.searchValue)}
            >
              <Text style={styles.buttonText}>搜索</Text>
            </Pressable>
          </View>
        </View>
      </View>
      {store.showResult ? (
        <RefreshListView
          data={store.dataSource}
          renderItem={renderItem}
          keyExtractor={keyExtractor}
          refreshState={refreshState}
          onHeaderRefresh={onHeaderRefresh}
          onFooterRefresh={onFooterRefresh}
        />
      ) : (
        <SearchHistory
          texts={store.searchHistoryList}
          onSearch={search}
          onClear={store.clearHistory}
        />
      )}
    </GradientContainer>
  );
});

/**
 * The row is anchored to the bottom of the header, so it stays in line with it whatever height the
 * header has. The back and search buttons take their height from theme.touch, independently of the
 * field's 36. The input is transparent and leaves the rounded background to the field, which also
 * encloses the divider and the button.
 */
const styles = StyleSheet.create({
  /** Spans the whole header, which is wider than the room for its title. */
  row: {
    position: "absolute",
    left: 0,
    right: 12,
    bottom: 0,
    flexDirection: "row",
    alignItems: "center",
  },
  back: { width: 48, height: theme.touch, alignItems: "center", justifyContent: "center" },
  field: {
    flex: 1,
    height: 36,
    flexDirection: "row",
    alignItems: "center",
    borderRadius: 18,
    backgroundColor: theme.color.surface,
  },
  input: { flex: 1, marginLeft: 6, marginRight: 0, backgroundColor: "transparent" },
  divider: { fontSize: 13, color: colors.borderE0 },
  button: { width: 52, height: theme.touch, paddingLeft: 6, justifyContent: "center" },
  buttonText: { fontSize: 14, color: colors.clientActive },
});
