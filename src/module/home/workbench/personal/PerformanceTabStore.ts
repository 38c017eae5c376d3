import { makeAutoObservable, runInAction } from "mobx";
import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { LoadedValue } from "@/core/async/LoadedValue";
import { sleep } from "@/core/async/sleep";
import { RefreshState } from "@/core/list/refreshState";
import { toastFailure } from "@/core/look/toastFailure";
import type { Id } from "@/core/reading/answer";
import { stringUtils } from "@/core/text/stringUtils";
import { StaffRecordsStore } from "@/module/crm/performance/StaffRecordsStore";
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
  /** How many loads have begun. The cards that load their own data follow it. */
  loadCount = 0;
  /** The user's own figures, with the overview of opportunities. */
  readonly own;

  private readonly team = new LoadedValue<{
    departments: PerformanceRow[];
    staff: PerformanceRow[];
  }>();

  constructor(staffId: Id | undefined) {
    this.own = new StaffRecordsStore(staffId, () => homeApi.opportunityOverview());
    makeAutoObservable<this, "team">(this, { own: false, team: false }, { autoBind: true });
  }

  get depListData(): PerformanceRow[] {
    return this.team.value?.departments ?? [];
  }

  get staffListData(): PerformanceRow[] {
    return this.team.value?.staff ?? [];
  }

  /** Whether the team's tables have had an answer. */
  get teamState(): RefreshState {
    if (this.team.value) return RefreshState.Idle;
    return this.team.isLoading ? RefreshState.Waiting : RefreshState.Failure;
  }

  /** All or nothing. A failure shows only after a pull. */
  load(showsFailure = false): Promise<void> {
    this.loadCount += 1;
    if (isManagerPeople()) return this.loadTeam(showsFailure);
    const month = periodAt(DateChooseMode.month, 0);
    return this.own.load(month, { showsLoading: false, showsFailure });
  }

  async pull(): Promise<void> {
    this.refreshing = true;
    await this.load(true);
    await sleep(INDICATOR_LINGERS_MS);
    runInAction(() => {
      this.refreshing = false;
    });
  }

  dispose(): void {
    this.team.dispose();
    this.own.dispose();
  }

  private async loadTeam(showsFailure: boolean): Promise<void> {
    const { startDate, endDate } = periodAt(DateChooseMode.month, 0);
    const month = { receivePaymentTimeBegin: startDate, receivePaymentTimeEnd: endDate };
    const request = Promise.all([
      homeApi.departmentPerformance(month),
      homeApi.staffPerformance(month),
    ]).then(([departments, staff]) => ({
      departments: departments.rows.map(withPercent),
      staff: staff.rows.map(withPercent),
    }));
    await this.team.load(request, undefined, showsFailure ? toastFailure : () => {});
  }
}
