import { makeAutoObservable, runInAction } from "mobx";
import { DateChooseMode, type Period, periodAt } from "@/component/calendar/period";
import { LoadedValue } from "@/core/async/LoadedValue";
import { sleep } from "@/core/async/sleep";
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

  readonly team = new LoadedValue<{
    departments: PerformanceRow[];
    staff: PerformanceRow[];
  }>();

  constructor(staffId: Id | undefined) {
    this.own = new StaffRecordsStore(staffId, () => homeApi.opportunityOverview(), {
      underToast: false,
    });
    makeAutoObservable(this, { own: false, team: false }, { autoBind: true });
  }

  get depListData(): PerformanceRow[] {
    return this.team.value?.departments ?? [];
  }

  get staffListData(): PerformanceRow[] {
    return this.team.value?.staff ?? [];
  }

  /** All or nothing. A failure shows only after a pull. */
  load(tell: (error: unknown) => void = () => {}): Promise<void> {
    this.loadCount += 1;
    const month = periodAt(DateChooseMode.month, 0);
    return isManagerPeople() ? this.loadTeam(month, tell) : this.own.load(month, tell);
  }

  async pull(): Promise<void> {
    this.refreshing = true;
    await this.load(toastFailure);
    await sleep(INDICATOR_LINGERS_MS);
    runInAction(() => {
      this.refreshing = false;
    });
  }

  dispose(): void {
    this.team.dispose();
    this.own.dispose();
  }

  private async loadTeam(
    { startDate, endDate }: Period,
    tell: (error: unknown) => void,
  ): Promise<void> {
    const month = { receivePaymentTimeBegin: startDate, receivePaymentTimeEnd: endDate };
    const request = Promise.all([
      homeApi.departmentPerformance(month),
      homeApi.staffPerformance(month),
    ]).then(([departments, staff]) => ({
      departments: departments.rows.map(withPercent),
      staff: staff.rows.map(withPercent),
    }));
    await this.team.load(request, month, tell);
  }
}
