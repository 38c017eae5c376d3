/*
 * Renders one distribution list, of opportunities or of customers, from the store it is given.
 * useList turns that store into the list's props and the handlers for tabs, filters and
 * refreshing, and the views below read the rest from the store directly. Pressing distribute has
 * the store prepare the batch parameters, which then go to the form together with a success
 * callback that ends the batch and refreshes the list. The store's isBatch decides whether a row
 * opens something or can be ticked.
 */
import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { Pressable, View } from "react-native";
import { alert } from "@/component/alert/AppAlert";
import { RefreshListView } from "@/component/list/RefreshListView";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenNavigation } from "@/core/navigation/routeTable";
import { failureText } from "@/core/reading/failureText";
import type { CustomerRow, OpportunityRow } from "../list/rows";
import { useList } from "../list/useList";
import { CardView } from "../widgets/CardView";
import { DistributeSelectView } from "../widgets/DistributeSelectView";
import { BatchButton, ListPage } from "../widgets/ListPage";
import { ScreenTabs } from "../widgets/ScreenTabs";
import { TickArea } from "../widgets/TickArea";
import { TopFilterView } from "../widgets/TopFilterView";
import type { DistributeListStore } from "./DistributeListStore";

type AnyRow = OpportunityRow | CustomerRow;

/**
 * For customers pageFrom is "formal" while the kind is "client", so the one can't stand in for the
 * other.
 */
const KINDS = {
  business: { noun: "商机", accent: colors.businessActive, pageFrom: "business" },
  client: { noun: "客户", accent: colors.clientActive, pageFrom: "formal" },
} as const;

interface ListProps<Row extends AnyRow> {
  kind: keyof typeof KINDS;
  store: DistributeListStore<Row>;
  /** Called outside batch mode; if absent, rows can't be pressed there. */
  onOpenRow?: ((row: Row) => void) | undefined;
}

/** What both distribution lists show and do. */
export const DistributeListView = observer(function DistributeListView<Row extends AnyRow>({
  navigation,
  kind,
  store,
  onOpenRow,
}: ListProps<Row> & { navigation: ScreenNavigation }) {
  const { noun, accent, pageFrom } = KINDS[kind];
  const { list, refreshFromTop, onChangeTab, setFilter } = useList(store);
  // The function changes only with these three values. ListRow observes the store itself, so
  // entering batch mode redraws the rows without a new renderItem.
  const renderItem = useCallback(
    ({ item }: { item: Row }) => (
      <ListRow item={item} kind={kind} store={store} onOpenRow={onOpenRow} />
    ),
    [kind, store, onOpenRow],
  );

  const openForm = async () => {
    const batchParams = await store.prepareBatch();
    // Preparing may take time. Undefined means the selection was given up meanwhile, and a lost
    // focus means another screen is on top, which the form must not cover.
    if (!batchParams || !navigation.isFocused()) return;
    // Counts what was prepared, not what the store shows by now.
    if (batchParams.selectedCount <= 0) return toast.show(`请选择${noun}`);
    // For opportunities the spread adds nothing, and the form stays in its initial mode,
    // "business".
    NavigationService.navigate("DistributeBusinessScreen", {
      batchParams,
      ...(kind === "client" && { pageFromType: kind }),
      // The form calls this once the server has accepted the batch, before it steps back, so the
      // list is already refreshing when it is seen again.
      onDistributeSuccess() {
        store.leaveBatch();
        refreshFromTop();
      },
    });
  };

  const batch = <BatchButton isBatch={store.isBatch} onPress={() => store.toggleBatch()} />;
  return (
    <ListPage title={noun} tint={kind} navigation={navigation} buttons={[batch]}>
      <TopFilterView
        store={store}
        pageFrom={pageFrom}
        setFilter={setFilter}
        onSortChanged={refreshFromTop}
      />
      <ScreenTabs
        tabItems={store.tabItems}
        currentTab={store.tabState}
        activeColor={accent}
        onChangeTab={onChangeTab}
      />
      <RefreshListView {...list} data={store.dataSource} renderItem={renderItem} />
      <DistributeSelectView
        visible={store.isBatch}
        color={accent}
        checkAllRows={store.checkAllRows}
        checkAllKey={store.checkAllKey}
        selectedCount={store.selectedCount}
        isBusy={store.isPreparing}
        updateSelectAll={(key) => store.updateSelectAll(key)}
        handleDistribute={() =>
          openForm().catch((error) => alert(failureText(error, "加载失败，请重试")))
        }
      />
    </ListPage>
  );
});

const ListRow = observer(function ListRow<Row extends AnyRow>({
  item,
  kind,
  store,
  onOpenRow,
}: ListProps<Row> & { item: Row }) {
  const card = <CardView item={item} cardType={kind} isBatch={store.isBatch} />;
  if (!store.isBatch && onOpenRow) {
    return (
      <Pressable role="button" onPress={() => onOpenRow(item)}>
        {card}
      </Pressable>
    );
  }
  // Reached in batch mode, and also outside it when there is no onOpenRow; the card then stands
  // alone, without a tick area.
  return (
    <View>
      {card}
      {store.isBatch && <TickArea item={item} onPress={() => store.toggleTick(item.id)} />}
    </View>
  );
});
