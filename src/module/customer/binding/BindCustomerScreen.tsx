/*
 * Lets the user search for a customer and choose one for a WeChat contact. The route's parameters
 * are read into a contact, and the inner Chooser, keyed by its content, owns the list store and
 * the binding that the cards use. Typing changes the store's keyword and soon refreshes the list;
 * where isPelmarEmployee holds, only the submit key starts a search. The store's state also
 * decides the toolbar, the placeholder and the text of an empty list.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";
import { Pressable, StatusBar, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { useInsets } from "@/component/insets";
import { EmptyView } from "@/component/list/EmptyView";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { latestEvery } from "@/core/async/latestEvery";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asFlag } from "@/core/reading/answer";
import { LightSearchBar, ListSheet, SortToggle } from "../list/ListSheet";
import { BindStore } from "./BindStore";
import { CustomerBinding } from "./CustomerBinding";
import { CustomerSaleCard } from "./CustomerSaleCard";
import { readContactParams } from "./contactParams";
import type { CustomerSaleItem } from "./customerSale";

const SEARCH_PAUSE_MS = 500;
/**
 * The keys are the values of the store's sort, and the label names the order now in force, not the
 * one a press would bring.
 */
const SORTS = { lastOrderDesc: "拿货时间从近→远", lastOrderAsc: "拿货时间从远→近" };

/** Chooses the customer that a WeChat contact is to be bound to. */
export function BindCustomerScreen({ navigation, route }: ScreenProps<"BindCustomerScreen">) {
  const contact = {
    ...readContactParams(route.params),
    sourceBound: asFlag(route.params?.sourceBound),
  };
  // The contact is a new object at each render, but equal content gives an equal key, so Chooser
  // keeps its state. Other parameters remount it with a new store and binding.
  return <Chooser key={JSON.stringify(contact)} contact={contact} onBack={navigation.goBack} />;
}

interface ChooserProps {
  /**
   * Taken from the constructor, so the screen has to supply whatever CustomerBinding asks for.
   */
  contact: ConstructorParameters<typeof CustomerBinding>[0];
  onBack(): void;
}

const Chooser = observer(({ contact, onBack }: ChooserProps) => {
  const store = useOwned(() => new BindStore(contact.contactType));
  const [refreshState, refresh, loadMore] = useFlatListRefresh(store);
  const binding = useOwned(() => new CustomerBinding(contact, store, refresh));
  const { isPelmar } = store;

  // isPelmar is read above, in the observer's render, and listed as a dependency, so the cards are
  // drawn anew when it changes.
  const renderItem = useCallback(
    ({ item }: { item: CustomerSaleItem }) => (
      <CustomerSaleCard item={item} isPelmar={isPelmar} binding={binding} />
    ),
    [isPelmar, binding],
  );
  // The sort has to change before the refresh, because the request reads it from the store.
  const toggleSort = () => {
    store.toggleSort();
    void refresh();
  };
  // Tells a search not yet made from one without matches, which would otherwise show the same
  // empty list.
  const awaitsNumber = store.isPelmarEmployee && !store.pelmarSearched;

  return (
    <GradientContainer style={{ paddingTop: useInsets().top }}>
      <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
      <View style={styles.top}>
        <Pressable role="button" aria-label="返回" style={styles.back} onPress={() => onBack()}>
          <Icon name="left" size={26} color={theme.color.text} />
        </Pressable>
        <CustomerSearch store={store} refresh={refresh} />
      </View>
      <ListSheet
        toolbar={
          isPelmar ? (
            <Text style={styles.title}>Pelmar客户</Text>
          ) : (
            <SortToggle text={SORTS[store.sort]} onPress={toggleSort} />
          )
        }
      >
        <RefreshListView
          data={store.dataSource}
          keyExtractor={keyOf}
          renderItem={renderItem}
          refreshState={refreshState}
          onHeaderRefresh={refresh}
          onFooterRefresh={loadMore}
          ListEmptyComponent={
            <EmptyView desc={awaitsNumber ? "输入完整手机号后搜索" : "暂无可绑定的客户"} />
          }
        />
      </ListSheet>
    </GradientContainer>
  );
});

/**
 * The position keeps keys unique if a customer is listed twice: id 12 at places 0 and 5 gives 12-0
 * and 12-5.
 */
const keyOf = (item: CustomerSaleItem, position: number) => `${item.id}-${position}`;

/**
 * An observer of its own, as it is the part that reads searchKeyword; a typed letter alone does
 * not redraw Chooser.
 */
const CustomerSearch = observer(({ store, refresh }: { store: BindStore; refresh(): unknown }) => {
  // Built once, with the refresh of the first render, which therefore has to stay usable in later
  // ones.
  const [searchSoon] = useState(() => latestEvery<void>(SEARCH_PAUSE_MS, refresh));
  // Returns cancel itself as the cleanup, so a waiting search does not refresh the list after
  // unmounting.
  useEffect(() => searchSoon.cancel, [searchSoon]);
  const { isPelmarEmployee } = store;
  return (
    <LightSearchBar
      style={styles.search}
      placeholder={isPelmarEmployee ? "输入完整手机号" : "搜索客户名称、手机号"}
      value={store.searchKeyword}
      onChangeText={(text) => {
        // Stored before the search is started, since searchSoon may refresh at once and the
        // request takes its keyword from the store.
        store.setSearchKeyword(text);
        // An incomplete phone number is not searched; the store drops the old matches instead.
        if (!isPelmarEmployee) searchSoon();
      }}
      onSubmit={isPelmarEmployee ? refresh : undefined}
    />
  );
});

const styles = StyleSheet.create({
  top: { height: theme.touch, flexDirection: "row", alignItems: "center" },
  back: { width: 52, height: theme.touch, alignItems: "center", justifyContent: "center" },
  search: { flex: 1, marginLeft: 0 },
  title: { fontSize: theme.font.body, fontWeight: "700", color: theme.color.text },
});
