/*
 * Loads the market rows of one period and shows them as a card. The component owns its store,
 * hands it each new period and starts a fetch; `useMarketTable` then turns the store's state into
 * the header, the rows and the handlers that the panel takes.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet } from "react-native";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { IDateTabItem } from "../period/dateOptions";
import { MarketStateListStore } from "./MarketStateListStore";
import { useMarketTable } from "./useMarketTable";

/** The card 市场动态. It fills its parent, and its rows scroll. */
export const MarketStateView = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  const store = useOwned(() => new MarketStateListStore(dateItem));
  useEffect(() => {
    // The period goes in before the fetch starts, so that the request is made for the new dates.
    store.setTabItem(dateItem);
    void store.fetchUnderToast();
  }, [store, dateItem]);

  const { headerData, dataSource, ...table } = useMarketTable(store);
  return (
    <PerformanceTablePanel
      title="市场动态"
      style={styles.card}
      onPressViewMore={() => NavigationService.navigate("MarketStateListScreen", { dateItem })}
      tableHeader={headerData}
      dataSource={dataSource}
      maxLen={store.dataList.length}
      restProps={{ inline: false, ...table }}
    />
  );
});

const styles = StyleSheet.create({ card: { flex: 1 } });
