/*
 * Draws the performance page in one of two forms: team tables for those who lead people, personal
 * figures for the rest. A single PerformanceTabStore feeds both and is loaded on focus, on return
 * to the app and by pulling. Some cards fetch for themselves; they are given the store's
 * loadCount, whose change tells them to load again.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { PerformanceTablePanel } from "@/component/table/PerformanceTablePanel";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import { RecordsPanel } from "@/module/crm/performance/RecordsPanel";
import { BusinessStatCard } from "@/module/crm/statistics/cards/BusinessStatCard";
import { PerformanceBoard } from "@/module/crm/statistics/cards/PerformanceBoard";
import { RingChartPanel } from "@/module/crm/statistics/cards/RingChartPanel";
import { managerTableHeader } from "@/module/crm/statistics/coreIndex/performanceColumns";
import { ownStaffId } from "@/session/ownStaffId";
import { onReturnToApp } from "@/session/returnToApp";
import { isManagerPeople } from "@/session/roles";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { PulledPage } from "../PulledPage";
import { ReviewRecordCard } from "../ReviewRecordCard";
import { PerformanceTabStore } from "./PerformanceTabStore";

/** The page 个人. */
export const HomePerformanceView = observer(() => {
  // The store is tied to the user's own staff id, which is read when the store is created.
  const store = useOwned(() => new PerformanceTabStore(ownStaffId()));
  // Read again at each render, so a changed role is noticed the next time the page is drawn.
  const leadsTeam = isManagerPeople();
  useFocusEffect(
    // biome-ignore lint/correctness/useExhaustiveDependencies: another role has other figures
    useCallback(() => {
      store.load();
      // Returned as the cleanup of the focus effect. A change of store or role makes a new
      // callback, which ends this subscription and loads anew.
      return onReturnToApp(() => store.load());
    }, [store, leadsTeam]),
  );
  return (
    <PulledPage refreshing={store.refreshing} onRefresh={store.pull}>
      {/* Drawn before the first load, the cards would load twice. */}
      {store.loadCount > 0 &&
        (leadsTeam ? <TeamFigures store={store} /> : <OwnFigures store={store} />)}
    </PulledPage>
  );
});

/**
 * One shared object, so that the card doesn't get a new prop at each render while there is no
 * data.
 */
const NO_OVERVIEW = {};
/**
 * The columns don't depend on the store and are built once, when the module loads.
 */
const DEPARTMENT_COLUMNS = managerTableHeader("dep");
const STAFF_COLUMNS = managerTableHeader("staff");

function openDepartments(): void {
  mdByEventType(EventList.viewDepPerformance);
  NavigationService.navigate("DepPerformanceListScreen");
}

function openStaff(): void {
  mdByEventType(EventList.viewStaffPerformance);
  NavigationService.navigate("StaffPerformanceListScreen");
}

/**
 * The department table is left out while it has no rows. The staff table is drawn even when empty,
 * because it carries the refresh state of the team's load and the way to repeat it.
 */
const TeamFigures = observer(({ store }: { store: PerformanceTabStore }) => (
  <>
    <PerformanceBoard refreshing={store.loadCount} />
    {store.depListData.length > 0 && (
      <PerformanceTablePanel
        title="部门业绩"
        fixedLeftCount={1}
        tableHeader={DEPARTMENT_COLUMNS}
        dataSource={store.depListData}
        onPressViewMore={openDepartments}
      />
    )}
    <PerformanceTablePanel
      title="员工业绩"
      fixedLeftCount={1}
      tableHeader={STAFF_COLUMNS}
      dataSource={store.staffListData}
      restProps={{ refreshState: store.team.refreshState, onHeaderRefresh: store.pull }}
      onPressViewMore={openStaff}
    />
  </>
));

/**
 * The cards here follow different signals: board and review records reload with loadCount, the
 * statistics card is rebuilt when refreshState changes, and the ring chart asks the store for
 * another composition when its date tab changes.
 */
const OwnFigures = observer(({ store }: { store: PerformanceTabStore }) => {
  const { loadCount, own } = store;
  // Taken from the own part of the store, so the board shows the same person as the cards below
  // it.
  const { staffId } = own;
  return (
    <>
      <PerformanceBoard mode="staff" staffId={staffId} refreshing={loadCount} />
      <ReviewRecordCard refreshing={loadCount} />
      {/* Without a new key the card would keep the counters of last month. */}
      <BusinessStatCard key={own.refreshState} data={own.beside ?? NO_OVERVIEW} />
      <RingChartPanel
        data={own.composition}
        onChangeDateTab={(days) => own.loadComposition(days)}
      />
      <RecordsPanel store={own} onRetry={store.pull} />
    </>
  );
});
