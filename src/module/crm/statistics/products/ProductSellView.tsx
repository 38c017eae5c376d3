import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef, useState } from "react";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import { isManager } from "@/session/roles";
import { onCard, ScreenTabs } from "../groups/ScreenTabs";
import { rowsOrState, useSteadyColumns } from "../load/tableOfLoad";
import { UnfoldingRows } from "../load/UnfoldingRows";
import type { IDateTabItem } from "../period/dateOptions";
import { getProcessedHeaders, type ProductTab, tabItems } from "./productColumns";
import { fetchOrganisations, fetchSales, type Sales } from "./productRows";

interface ProductSellViewProps {
  /** A new object reloads the card. */
  dateItem: IDateTabItem;
  hideTab?: boolean;
  /** Gets the total row after each load. */
  callbackSumDate?: (totalRow: Sales["total"]) => void;
}

/** The card 产品售卖. It is as tall as its rows, so it stands in a page that scrolls. */
export const ProductSellView = observer(({ dateItem, ...props }: ProductSellViewProps) => {
  const sales = useOwned(() => new UnfoldingRows<Sales, object>());
  // A new object per press, so that pressing the current tab reloads.
  const [tab, setTab] = useState<ProductTab>(tabItems[0]);
  const report = useRef(props.callbackSumDate);
  report.current = props.callbackSumDate;
  const reload = useCallback(() => {
    void sales
      .load(fetchSales(dateItem, tab), [dateItem, tab])
      .then((taken) => taken && report.current?.(taken.total));
  }, [sales, dateItem, tab]);
  useEffect(reload, [reload]);

  // Rows of the other tab mustn't stand under this one's heading; only the totals stay.
  const products = sales.isLoading ? [] : sales.value?.products;
  const { dataSource, ...state } = rowsOrState(sales, products, reload);
  const columns = getProcessedHeaders(sales.value?.total, tab.key);
  const openList = () =>
    NavigationService.navigate("ProductSellListScreen", { dateItem, sysTab: tab.key });

  return (
    <PerformanceTablePanel
      title="产品售卖"
      onPressViewMore={isManager() ? openList : undefined}
      tableHeader={useSteadyColumns(columns, dateItem)}
      dataSource={dataSource}
      maxLen={dataSource.length}
      fixedLeftCount={1}
      restProps={{
        ...state,
        showExpand: isManager(),
        onFetchSubData: ({ id }) => sales.subRows(id, () => fetchOrganisations(dateItem, tab, id)),
      }}
    >
      {!props.hideTab && (
        <ScreenTabs
          {...onCard}
          tabItems={tabItems}
          currentTab={tab.key}
          onChangeTab={(pressed) => setTab({ ...pressed })}
        />
      )}
    </PerformanceTablePanel>
  );
});
