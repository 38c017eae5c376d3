import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { DateChooseMode, type Period, periodAt } from "@/component/calendar/period";
import { LatestLoads } from "@/core/async/latest";
import { sleep } from "@/core/async/sleep";
import { RefreshState } from "@/core/list/refreshState";
import { toastFailure } from "@/core/look/toastFailure";
import type { Id } from "@/core/reading/answer";
import { stringUtils } from "@/core/text/stringUtils";
import { StaffRecordsStore } from "@/module/crm/performance/StaffRecordsStore";
import { getDateRange } from "@/module/crm/statistics/period/dateRange";
import { isManagerPeople } from "@/session/roles";
import { homeApi, type PerformanceRow } from "../api";

const INDICATOR_LINGERS_MS = 100;

const withPercent = (row: PerformanceRow): PerformanceRow => ({
  ...row,
  monthCompleteRate: stringUtils.toPercent(row.monthCompleteRate),
});

/** The page 个人: the user's own figures, or the team's for somebody who leads one. */
export class PerformanceTabStore {
  refreshing = false;
  depListData: PerformanceRow[] = [];
  staffListData: PerformanceRow[] = [];
  /** Whether the team's tables have had an answer. */
  teamState = RefreshState.Waiting;
  /** Beside the composition and the records stands the overview of opportunities. */
  readonly own;

  private compositionPeriod: Period = periodAt(DateChooseMode.month, 0);
  private readonly teamLoads = new LatestLoads();

  constructor(staffId: Id | undefined) {
    this.own = new StaffRecordsStore(staffId, () => homeApi.opportunityOverview());
    makeAutoObservable<this, "compositionPeriod" | "teamLoads">(
      this,
      {
        depListData: observableRef,
        staffListData: observableRef,
        own: false,
        compositionPeriod: false,
        teamLoads: false,
      },
      { autoBind: true },
    );
  }

  /** All or nothing. Only a user who has pulled hears of a failure. */
  load(showsFailure = false): Promise<void> {
    if (isManagerPeople()) return this.loadTeam(showsFailure);
    return this.own.load(this.compositionPeriod, { showsLoading: false, showsFailure });
  }

  async pull(): Promise<void> {
    this.refreshing = true;
    await this.load(true);
    await sleep(INDICATOR_LINGERS_MS);
    runInAction(() => {
      this.refreshing = false;
    });
  }

  choosePeriod({ startDate, endDate }: Period): Promise<void> {
    this.compositionPeriod = { startDate, endDate };
    return this.own.loadComposition(this.compositionPeriod);
  }

  dispose(): void {
    this.teamLoads.dispose();
    this.own.dispose();
  }

  private async loadTeam(showsFailure: boolean): Promise<void> {
    const load = this.teamLoads.begin();
    const { receivePaymentTimeBegin, receivePaymentTimeEnd } = getDateRange();
    const month = { receivePaymentTimeBegin, receivePaymentTimeEnd };
    this.setUnanswered(RefreshState.Waiting);
    try {
      const [departments, staff] = await Promise.all([
        homeApi.departmentPerformance(month),
        homeApi.staffPerformance(month),
      ]);
      if (!load.late) this.showTeam(departments.rows, staff.rows);
    } catch (error) {
      if (load.late) return;
      this.setUnanswered(RefreshState.Failure);
      if (showsFailure) toastFailure(error);
    }
  }

  private showTeam(departments: PerformanceRow[], staff: PerformanceRow[]): void {
    this.depListData = departments.map(withPercent);
    this.staffListData = staff.map(withPercent);
    this.teamState = RefreshState.Idle;
  }

  private setUnanswered(state: RefreshState): void {
    if (this.teamState !== RefreshState.Idle) this.teamState = state;
  }
}
