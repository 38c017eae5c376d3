/*
 * Shows the user's deals in a range of days. One records store feeds the wholesale and retail
 * counts, both rings and the records panel, so these load and fail together. The count of all new
 * customers has a request of its own, and the performance card and product view load by themselves
 * from the same range.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import type { Period } from "@/component/calendar/period";
import { useOwned } from "@/component/useOwned";
import { RefreshState } from "@/core/list/refreshState";
import { NO_FIGURE } from "@/core/numbers/figure";
import { fetchSimpleStatic } from "@/session/api/gateway";
import { ownStaffId } from "@/session/ownStaffId";
import { RecordsPanel } from "../performance/RecordsPanel";
import { StaffRecordsStore } from "../performance/StaffRecordsStore";
import { ProductSellView } from "../statistics/products/ProductSellView";
import { ContainerBox } from "./ContainerBox";
import { InsightRingChart } from "./InsightRingChart";
import { PerformanceCard } from "./PerformanceCard";
import { StatView } from "./StatView";
import { countsOf, useInsight } from "./useInsight";

/**
 * Made once, outside the component, so the hook gets the same function on every render.
 */
const fetchNewCustomers = countsOf(fetchSimpleStatic, "newCustomerCount");

export const DealInsightScreen = observer(({ dateRange }: { dateRange: Period }) => {
  const store = useOwned(() => new StaffRecordsStore(ownStaffId()));
  // Changes only with the store or the range, so the effect below loads on mounting and on a new
  // range, not on every render. The records panel uses it again for retrying. `void` keeps the
  // promise from being returned to the effect as a cleanup.
  const load = useCallback(() => void store.load(dateRange), [store, dateRange]);
  useEffect(load, [load]);
  const counts = useInsight(fetchNewCustomers, dateRange);

  // Only a failure counts as unknown. While loading, the cards show what the store holds, with 0
  // for a missing count.
  const isUnknown = store.refreshState === RefreshState.Failure;
  const {
    performanceClassList,
    wholesaleNewCustomerNum = 0,
    retailNewCustomerNum = 0,
  } = store.composition;
  const shown = (count: number) => (isUnknown ? NO_FIGURE : count);
  return (
    <>
      <ContainerBox title="成交统计">
        <StatView
          dataList={[
            {
              key: "newCustomerCount",
              title: "新客",
              value: counts.orUnknown(counts.value?.newCustomerCount),
            },
            { key: "wholesale", title: "批发", value: shown(wholesaleNewCustomerNum) },
            { key: "retail", title: "零售", value: shown(retailNewCustomerNum) },
          ]}
        />
      </ContainerBox>
      <PerformanceCard dateRange={dateRange} />
      <ContainerBox title="业绩组成">
        <InsightRingChart
          isUnknown={isUnknown}
          valueSymbol="¥"
          dataList={performanceClassList.map((one) => ({
            name: one.performanceClassName,
            value: one.performance,
          }))}
        />
      </ContainerBox>
      <ContainerBox title="新客类型分布">
        <InsightRingChart
          isUnknown={isUnknown}
          totalLabel="新客总数"
          dataList={[
            { name: "批发", value: wholesaleNewCustomerNum },
            { name: "零售", value: retailNewCustomerNum },
          ]}
        />
      </ContainerBox>
      <RecordsPanel store={store} onRetry={load} />
      <ProductSellView dateItem={dateRange} />
    </>
  );
});
