import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import type { Period } from "@/component/calendar/period";
import { useOwned } from "@/component/useOwned";
import { fetchSimpleStatic } from "@/session/api/gateway";
import { RecordsPanel } from "../performance/RecordsPanel";
import { StaffRecordsStore } from "../performance/StaffRecordsStore";
import { ownStaffId } from "../statistics/ownStaffId";
import { ProductSellView } from "../statistics/products/ProductSellView";
import { ContainerBox } from "./ContainerBox";
import { InsightRingChart } from "./InsightRingChart";
import { PerformanceCard } from "./PerformanceCard";
import { StatView } from "./StatView";
import { countsOf, useInsight } from "./useInsight";

const fetchNewCustomers = countsOf(fetchSimpleStatic, "newCustomerCount");

export const DealInsightScreen = observer(({ dateRange }: { dateRange: Period }) => {
  const store = useOwned(() => new StaffRecordsStore(ownStaffId()));
  const load = useCallback(() => void store.load(dateRange), [store, dateRange]);
  useEffect(load, [load]);
  const newCustomers = useInsight(fetchNewCustomers, dateRange)?.newCustomerCount;

  const {
    performanceClassList,
    wholesaleNewCustomerNum = 0,
    retailNewCustomerNum = 0,
  } = store.composition;
  return (
    <>
      <ContainerBox title="成交统计">
        <StatView
          dataList={[
            { key: "newCustomerCount", title: "新客", value: newCustomers },
            { key: "wholesaleNewCustomerNum", title: "批发", value: wholesaleNewCustomerNum },
            { key: "retailNewCustomerNum", title: "零售", value: retailNewCustomerNum },
          ]}
        />
      </ContainerBox>
      <PerformanceCard dateRange={dateRange} />
      <ContainerBox title="业绩组成">
        <InsightRingChart
          valueSymbol="¥"
          dataList={performanceClassList.map((one) => ({
            name: one.performanceClassName,
            value: one.performance,
          }))}
        />
      </ContainerBox>
      <ContainerBox title="新客类型分布">
        <InsightRingChart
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
