/*
 * Shows the follow-ups in a range of days, split by kind, with a total added up here rather than
 * fetched.
 */
import { observer } from "mobx-react-lite";
import type { Period } from "@/component/calendar/period";
import { fetchStaticCard } from "@/session/api/gateway";
import { ContainerBox } from "./ContainerBox";
import { StatView } from "./StatView";
import { countsOf, useInsight } from "./useInsight";

const fetchFollowUps = countsOf(fetchStaticCard, "followCount", "serveCount");

export const FollowInsightScreen = observer(({ dateRange }: { dateRange: Period }) => {
  const counts = useInsight(fetchFollowUps, dateRange);
  // Without the zeros, the total before an answer would be NaN. As they also make a missing answer
  // look like 0, each figure still goes through orUnknown.
  const { followCount = 0, serveCount = 0 } = counts.value ?? {};
  return (
    <ContainerBox title="跟进统计">
      <StatView
        dataList={[
          { key: "total", title: "跟进总数", value: counts.orUnknown(followCount + serveCount) },
          { key: "followCount", title: "商机跟进", value: counts.orUnknown(followCount) },
          { key: "serveCount", title: "客户跟进", value: counts.orUnknown(serveCount) },
        ]}
      />
    </ContainerBox>
  );
});
