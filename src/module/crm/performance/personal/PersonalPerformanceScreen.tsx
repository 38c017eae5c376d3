/*
 * Puts the cards for one person on a scrolling screen: the board, the ring chart, the monthly
 * trend and the records. One store, created with the person's id and a function that fetches the
 * trend, feeds the last three, while the board gets just the id. The screen starts the first load
 * for the current month, and the ring chart asks the store for other days by itself.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { StyleSheet } from "react-native";
import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { ScrollView } from "@/component/ScrollView";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asId, type Id } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { staffPerformanceTrendStat } from "@/session/api/gateway";
import { ownStaffId } from "@/session/ownStaffId";
import { PerformanceBoard } from "../../statistics/cards/PerformanceBoard";
import { RingChartPanel } from "../../statistics/cards/RingChartPanel";
import { ReportFrame } from "../../widgets/ReportFrame";
import { RecordsPanel } from "../RecordsPanel";
import { StaffRecordsStore } from "../StaffRecordsStore";
import { LineChartPanel } from "./LineChartPanel";
import { readTrend } from "./trend";

const fetchTrend = async (staffId: Id | undefined) =>
  readTrend(dataOf(await staffPerformanceTrendStat({ staffId })));

/** One staff member's performance; each person gets a separate screen. */
export const PersonalPerformanceScreen = observer(
  ({ navigation, route }: ScreenProps<"PersonalPerformanceScreen">) => {
    const store = useOwned(() => {
      // Settled once, so that the store and the trend request concern the same person. A missing
      // or unreadable id falls back to the user's own.
      const staffId = asId(route.params.staffId) ?? ownStaffId();
      return new StaffRecordsStore(staffId, () => fetchTrend(staffId));
    });
    // The callback must keep its identity between renders, as the effect below depends on it and
    // would otherwise load after every render. The records panel uses it again for a retry.
    const load = useCallback(() => void store.load(periodAt(DateChooseMode.month, 0)), [store]);
    useEffect(load, [load]);
    return (
      <ReportFrame navigation={navigation} title="个人业绩">
        <ScrollView
          bounces={false}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={styles.cards}
        >
          <PerformanceBoard mode="personal" staffId={store.staffId} />
          <RingChartPanel
            mode="personal"
            data={store.composition}
            onChangeDateTab={(days) => store.loadComposition(days)}
          />
          <LineChartPanel {...store.beside} />
          <RecordsPanel store={store} onRetry={load} />
        </ScrollView>
      </ReportFrame>
    );
  },
);

const styles = StyleSheet.create({ cards: { padding: theme.space.m, gap: theme.space.m } });
