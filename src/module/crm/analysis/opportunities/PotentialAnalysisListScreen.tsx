/*
 * Shows what became of opportunities per staff member, for operators or for salespeople. The
 * route's params are read once into a new store, which then supplies the filter fields, the
 * columns and the rows. Confirming the filter panel writes the choices to the store and reloads
 * the list, and pressing a cell is passed to the store with its row and column key.
 */
import { observer } from "mobx-react-lite";
import { useRef } from "react";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asId, asNumber, asRecord, asText } from "@/core/reading/answer";
import { EPageType } from "../../statistics/enums";
import { asDateItem } from "../../statistics/period/dateOptions";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { PotentialAnalysisListStore } from "./PotentialAnalysisListStore";

/**
 * These names are the ones the store works with: the two dates are its `createDate` range, and the
 * others are keys of its filter fields.
 */
const readFilter = asRecord({
  createdDateBegin: asText,
  createdDateEnd: asText,
  depId: asId,
  staffId: asId,
  followOrder: asNumber,
});

/**
 * Any type but `SALES`, a missing one included, gives the operators' table.
 */
function storeFor({ type, dateItem, filterData }: GivenParams<"PotentialAnalysisListScreen">) {
  const store = new PotentialAnalysisListStore(
    asNumber(type) === EPageType.SALES ? EPageType.SALES : EPageType.OPERATION,
  );
  // Without a readable period the store keeps its own default. This screen has no date strip, so
  // the period set here stays; the dates in the filter panel are those of creation.
  store.setDateTabItem(asDateItem(dateItem) ?? store.dateTabItem);
  store.setFilterData(readFilter(filterData));
  return store;
}

export const PotentialAnalysisListScreen = observer(
  ({ navigation, route }: ScreenProps<"PotentialAnalysisListScreen">) => {
    const store = useOwned(() => storeFor(route.params));
    const [refreshState, reload, retry] = useFlatListRefresh(store);
    const panel = useRef<SlideFilterHandle>(null);
    // An empty `pageTitle` also gives way to the standard title, because `||` is used and not
    // `??`.
    return (
      <ReportFrame
        navigation={navigation}
        title={asText(route.params.pageTitle) || "商机分析"}
        onPressFilter={() => panel.current?.show()}
      >
        <SlideFilter
          ref={panel}
          dataSource={store.filterItems}
          onValueChanged={(values, choices) => {
            // The filter must be confirmed first: `reload` is given no values and works from the
            // store.
            store.confirmFilter(values, choices);
            void reload();
          }}
        />
        <TableCard>
          <Table
            resetSort
            fixedLeftCount={2}
            headerData={store.tableHeader}
            dataSource={store.dataSource}
            refreshState={refreshState}
            // Only for a retry after a failure: the table isn't pulled, and it holds every page.
            onFooterRefresh={store.paging.failed && retry}
            onPressBodyItem={(row, key) => store.openOpportunities(row, key)}
          />
        </TableCard>
      </ReportFrame>
    );
  },
);
