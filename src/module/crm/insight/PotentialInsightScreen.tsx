/*
 * Shows the contact counters and an analysis table for one range of days. Pressing the analysis
 * card opens the full analysis with the same range and the tab last chosen in the table.
 */
import { observer } from "mobx-react-lite";
import { useRef } from "react";
import type { Period } from "@/component/calendar/period";
import { NavigationService } from "@/core/navigation/NavigationService";
import { fetchPotentialContactsStat } from "@/session/api/gateway";
import { BusinessAnalysisTable } from "../statistics/groups/BusinessAnalysisTable";
import type { GroupTab } from "../statistics/groups/groupTabs";
import { ContainerBox } from "./ContainerBox";
import { StatView } from "./StatView";
import { countsOf, useInsight } from "./useInsight";

/**
 * One list names both the fields to fetch and the counters to show, so they can't drift apart. `as
 * const` keeps the keys as literals, which lets them index the answer.
 */
const COUNTERS = [
  { key: "totalNum", title: "商机总数" },
  { key: "unbindWxNum", title: "未加微信" },
  { key: "bindWxNum", title: "已加微信" },
] as const;

const fetchContacts = countsOf(fetchPotentialContactsStat, ...COUNTERS.map(({ key }) => key));

export const PotentialInsightScreen = observer(({ dateRange }: { dateRange: Period }) => {
  const counts = useInsight(fetchContacts, dateRange);
  // A ref, as nothing drawn here depends on the tab and it is read only on a press. It stays empty
  // until the table reports one.
  const activeTab = useRef<Partial<GroupTab>>({});
  const openAnalysis = () =>
    NavigationService.navigate("BusinessAnalysisScreen", {
      activeTab: activeTab.current,
      dateItem: dateRange,
    });
  return (
    <>
      <ContainerBox title="商机统计">
        <StatView
          dataList={COUNTERS.map((counter) => ({
            ...counter,
            value: counts.orUnknown(counts.value ? counts.value[counter.key] : 0),
          }))}
        />
      </ContainerBox>
      <ContainerBox title="商机分析" onPress={openAnalysis}>
        <BusinessAnalysisTable
          pageFrom="home"
          dateItem={dateRange}
          onChangeTab={(tab) => {
            activeTab.current = tab;
          }}
        />
      </ContainerBox>
    </>
  );
});
