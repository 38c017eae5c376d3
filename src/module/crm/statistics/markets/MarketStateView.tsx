import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation";
import { NO_FIGURE } from "../figure";
import type { IDateTabItem } from "../period/dateOptions";
import { PerformanceTablePanel } from "../table/PerformanceTablePanel";
import { MarketStateListStore } from "./MarketStateListStore";
import { getTableHeader, onNavToStallList, ownColumns } from "./marketColumns";

/** The card 市场动态. It fills its parent, and its rows scroll. */
export const MarketStateView = observer(({ dateItem }: { dateItem: IDateTabItem }) => {
  const store = useOwned(() => new MarketStateListStore(dateItem));
  useEffect(() => {
    store.setTabItem(dateItem);
    void store.fetchUnderToast();
  }, [store, dateItem]);

  const [columns] = useState(ownColumns);
  getTableHeader(store.allData, columns);
  if (store.isEmpty && store.errorMessage) {
    for (const column of columns) column.value &&= NO_FIGURE;
  }

  return (
    <PerformanceTablePanel
      title="市场动态"
      style={styles.card}
      onPressViewMore={() => NavigationService.navigate("MarketStateListScreen", { dateItem })}
      tableHeader={columns}
      dataSource={store.dataSource}
      maxLen={store.dataList.length}
      restProps={{
        inline: false,
        refreshState: store.refreshState,
        onHeaderRefresh: () => store.handleHeaderRefresh(),
        onFooterRefresh: () => store.handleFooterRefresh(),
        onSort: (field, direction) => store.setSorting(field, direction),
        onPressBodyItem: onNavToStallList,
      }}
    />
  );
});

const styles = StyleSheet.create({ card: { flex: 1 } });
