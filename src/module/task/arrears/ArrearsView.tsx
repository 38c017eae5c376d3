/*
 * Shows the arrears list between a filter bar and three picker sheets, for a store that is handed
 * in. An `ArrearsVisit` holds the state of this opening and is given the list hook's `refresh`, so
 * the loads it starts itself run through the same refresh state as the list's own. A choice goes
 * from a sheet through `visit.confirm` into the store, and comes back to the screen as an observed
 * change. Nothing loads until `visit.start` has run, because the hook's automatic load is switched
 * off.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useTabBarRoom } from "@/component/insets";
import { EmptyView } from "@/component/list/EmptyView";
import { RefreshListView, RefreshState } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { theme } from "@/component/theme";
import { useFocusWork } from "@/component/useFocusWork";
import { useOwned } from "@/component/useOwned";
import { onReturnToApp } from "@/session/returnToApp";
import { ArrearsCard } from "./ArrearsCard";
import type { ArrearsStore } from "./ArrearsStore";
import { ArrearsVisit } from "./ArrearsVisit";
import type { ArrearsRow } from "./adapters";
import { emptyText } from "./arrearsTexts";
import { FilterBar } from "./FilterBar";
import { PeriodPickerSheet } from "./sheets/PeriodPickerSheet";
import { SellerPickerSheet } from "./sheets/SellerPickerSheet";
import { ShopPickerSheet } from "./sheets/ShopPickerSheet";

/**
 * The one id that a row must have; `dwid` is optional and can't serve as a key.
 */
const keyOf = (row: ArrearsRow) => row.customerId;

/** Who owes money: what a task view shows under its category bar for "欠款催收". */
export const ArrearsView = observer(({ store }: { store: ArrearsStore }) => {
  const [refreshState, refresh, loadMore] = useFlatListRefresh(store, { autoLoad: false });
  const visit = useOwned(() => new ArrearsVisit(store, refresh));
  // `void` drops the promise: React takes whatever an effect returns for its cleanup function.
  useEffect(() => void visit.start(), [visit]);
  useFocusWork(
    useCallback(() => {
      // Returning to this screen and returning to the app both ask for a renewal, which the visit
      // skips while the rows are under ten minutes old.
      visit.renewIfOld();
      return onReturnToApp(visit.renewIfOld);
    }, [visit]),
  );
  // Depends on the visit alone, so it stays the same function while rows and share state change.
  // `Row` observes that state itself.
  const renderItem = useCallback(
    ({ item }: { item: ArrearsRow }) => <Row visit={visit} row={item} />,
    [visit],
  );
  const paddingBottom = useTabBarRoom();

  // Rows win over trouble: if a later filter load fails, the rows already loaded stay, and the
  // reason shows only once there are none.
  const { trouble } = visit;
  const rows = store.listData;
  // Without filters, an empty list hides its own state, which is that of an earlier load, if any.
  const showsTrouble = trouble !== undefined && rows.length === 0;
  // Paging waits for `isReady`, or a further page could be asked for while the filters are still
  // loading.
  return (
    <View style={styles.view}>
      <FilterBar visit={visit} />
      <RefreshListView
        liveList={store.filterSignature}
        data={rows}
        renderItem={renderItem}
        keyExtractor={keyOf}
        refreshState={showsTrouble ? RefreshState.NoMoreData : refreshState}
        onHeaderRefresh={visit.pullDown}
        onFooterRefresh={() => visit.isReady && loadMore()}
        retryAtEnd
        contentContainerStyle={[{ paddingBottom }, rows.length === 0 && styles.empty]}
        ListEmptyComponent={
          <EmptyView
            emptyViewType={trouble === "loading" ? "LOADING" : "NODATA"}
            desc={emptyText(trouble, store.providerName)}
            textStyle={styles.emptyText}
          />
        }
      />
      <Sheets visit={visit} />
    </View>
  );
});

/**
 * While one statement is being made, only its own row is disabled here; presses on other rows
 * reach `visit.share`, which ignores them until it is done.
 */
const Row = observer(({ visit, row }: { visit: ArrearsVisit; row: ArrearsRow }) => (
  <ArrearsCard
    item={row}
    onShare={visit.share}
    shareDisabled={!visit.store.canShareStatement || visit.sharingCustomerId === row.customerId}
    amountDisplayVersion={visit.amountDisplayVersion}
  />
));

/**
 * An observer of its own, so that opening or closing a sheet doesn't render the list again.
 */
const Sheets = observer(({ visit }: { visit: ArrearsVisit }) => {
  const { store, sheet } = visit;
  // For leaving without a choice. A confirmed choice doesn't need it, since `visit.confirm` clears
  // `sheet` before it changes the store.
  const close = () => visit.showSheet(undefined);
  return (
    <>
      <PeriodPickerSheet
        visible={sheet === "period"}
        value={store.period}
        onCancel={close}
        onConfirm={(period) => visit.confirm(() => store.setPeriod(period))}
      />
      <ShopPickerSheet
        visible={sheet === "shop"}
        options={store.shopOptions}
        shopId={store.shopId}
        onClose={close}
        onConfirm={(shop) => visit.confirm(() => store.setShop(shop))}
      />
      {visit.offersSellers && (
        <SellerPickerSheet
          visible={sheet === "seller"}
          options={store.sellerOptions}
          sellerId={store.sellerId}
          onClose={close}
          onConfirm={(seller) => visit.confirm(() => store.setSeller(seller))}
        />
      )}
    </>
  );
});

/**
 * `flexGrow` stretches the content to the list's height, without which there would be no room to
 * centre in. It is applied only without rows, as a short list would be centred too.
 */
const styles = StyleSheet.create({
  view: { flex: 1 },
  empty: { flexGrow: 1, justifyContent: "center" },
  emptyText: { color: theme.color.textSecondary },
});
