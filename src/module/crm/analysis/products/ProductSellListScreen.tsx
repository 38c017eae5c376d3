/*
 * Shows product sales for a period, a tab and a department or salesperson. The route's params only
 * set the starting choices; from then on the store holds them, and each change of period, tab or
 * person loads the table again. The handlers can be passed without a wrapper because the store
 * binds its methods.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet } from "react-native";
import { SelectDepAndStaffView } from "@/component/filter/SelectDepAndStaffView";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asId, asRecord, asText } from "@/core/reading/answer";
import { ScreenTabs } from "../../statistics/groups/ScreenTabs";
import { rowsOrState } from "../../statistics/load/tableOfLoad";
import { asDateItem, defaultDateOption } from "../../statistics/period/dateOptions";
import { tabItems } from "../../statistics/products/productColumns";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { DatesStrip } from "../DatesStrip";
import { ProductSellListStore } from "./ProductSellListStore";

const readOrganisation = asRecord({
  depId: asId,
  depName: asText,
  staffId: asId,
  staffName: asText,
});

/**
 * A missing or unknown `sysTab` falls back to the first tab, so the store has a tab as long as
 * `tabItems` isn't empty.
 */
const storeFor = ({ dateItem, sysTab, orgData }: GivenParams<"ProductSellListScreen">) =>
  new ProductSellListStore(
    asDateItem(dateItem) ?? defaultDateOption(),
    tabItems.find(({ key }) => key === sysTab) ?? tabItems[0],
    readOrganisation(orgData),
  );

export const ProductSellListScreen = observer(
  ({ navigation, route }: ScreenProps<"ProductSellListScreen">) => {
    const store = useOwned(() => storeFor(route.params));
    // The first load; later ones are started by the handlers. `void` keeps the promise from being
    // returned to React as a cleanup.
    useEffect(() => void store.load(), [store]);
    // `load` takes optional ids. The department and staff picker passes the ones just chosen,
    // while the retry is wrapped in an arrow function so that no argument reaches `load` and it
    // falls back to the ids the store holds.
    return (
      <ReportFrame navigation={navigation} title="产品售卖">
        <DatesStrip dateTab={store.period} onChange={store.choosePeriod} />
        <ScreenTabs
          tabItems={tabItems}
          currentTab={store.tab.key}
          onChangeTab={store.chooseTab}
          tabStyle={styles.tabs}
        />
        <TableCard>
          <SelectDepAndStaffView store={store.who} onChangeData={store.load} />
          <Table
            resetSort
            fixedLeftCount={1}
            headerData={store.columns}
            onPressBodyItem={store.openCustomers}
            {...rowsOrState(store.answer, store.rows, () => store.load())}
          />
        </TableCard>
      </ReportFrame>
    );
  },
);

const styles = StyleSheet.create({ tabs: { marginTop: 4, marginBottom: -6 } });
