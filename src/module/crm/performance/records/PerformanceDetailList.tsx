/*
 * Shows one person's performance records in a table that grows by pages, with a filter panel
 * opened from the frame's button. The store holds the filter and the records, and the refresh hook
 * drives it for the first page, a pull down and the next page. The types for the filter are
 * requested separately, so the table doesn't wait for them.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asId } from "@/core/reading/answer";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { PerformanceDetailListStore } from "./PerformanceDetailListStore";

export const PerformanceDetailList = observer(
  ({ navigation, route }: ScreenProps<"PerformanceDetailListScreen">) => {
    // An unreadable id arrives as undefined, for which the store's constructor puts in the user's
    // own.
    const store = useOwned(() => new PerformanceDetailListStore(asId(route.params.staffId)));
    useEffect(() => void store.getPerformanceTypeData(), [store]);
    const [refreshState, reload, loadMore] = useFlatListRefresh(store);
    const panel = useRef<SlideFilterHandle>(null);
    return (
      <ReportFrame
        navigation={navigation}
        title="业绩明细"
        onPressFilter={() => panel.current?.show()}
      >
        <TableCard>
          <SlideFilter
            ref={panel}
            dataSource={store.filterItems}
            onValueChanged={(values, choices) => {
              // The choices must be in the store before the reload, since the request takes its
              // filter from there.
              store.confirmFilter(values, choices);
              void reload();
            }}
          />
          <Table
            hiddenEmpty
            fixedLeftCount={1}
            headerData={store.tableHeader}
            dataSource={store.dataSource}
            refreshState={refreshState}
            onHeaderRefresh={reload}
            onFooterRefresh={loadMore}
          />
        </TableCard>
      </ReportFrame>
    );
  },
);
