/*
 * Holds what the user has chosen and the last answers from the server. Each setter changes the
 * choice at once and starts a load; the load notes the choice it was started for and stores that
 * note with its answer. The `current…` getters compare the note with the present choice and return
 * nothing when they differ. Setters show a failure as a toast, while `loadAllData` and the two
 * loads it runs leave that to their caller.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import {
  type DimensionTab,
  fetchStatsDimension,
  fetchStatsOverview,
  fetchStatsStaffList,
  type StatsDimension,
  type StatsOverview,
  type StatsScope,
  type StatsStaff,
} from "./api";
import { type DateRange, DateType, rangeOf } from "./periods";

export const showLoadFailure = (failure: unknown) => toast.show(failureText(failure, "加载失败"));

/** The choice of period, tab and staff member, and the figures that the server counted for it. */
export class WxStatsStore {
  dateType = DateType.Last7Days;
  startDate = "";
  endDate = "";
  /** The last good answers, for whatever choice. Show `currentOverview` and `currentDimension`. */
  overview: StatsOverview = {};
  dimension: StatsDimension = {};
  activeTab: DimensionTab = "customer";
  /** None for the user's own statistics. */
  staffId: Id | undefined = undefined;
  staffList: StatsStaff[] = [];
  isManager = false;
  /** An overview is on its way. */
  loading = false;

  /** The choices that `overview` and `dimension` answer. */
  private overviewFor = "";
  private dimensionFor = "";
  /**
   * One tracker for each kind of request, so that changing the tab outdates a running dimension
   * load but not the overview.
   */
  private readonly loads = {
    overview: new LatestLoads(),
    dimension: new LatestLoads(),
    staff: new LatestLoads(),
  };

  constructor(private readonly now: () => number = Date.now) {
    // The answers are replaced whole and not edited in place, so watching the reference is enough.
    makeAutoObservable<this, "loads" | "now">(this, {
      overview: observableRef,
      dimension: observableRef,
      staffList: observableRef,
      loads: false,
      now: false,
    });
    this.initDateRange();
  }

  get dateRangeText(): string {
    const { startDate, endDate } = this;
    if (!startDate || !endDate) return "";
    return startDate === endDate ? startDate : `${startDate} ~ ${endDate}`;
  }

  get scope(): StatsScope {
    return { startDate: this.startDate, endDate: this.endDate, staffId: this.staffId };
  }

  /** Nothing until the present choice has been answered. */
  get currentOverview(): StatsOverview | undefined {
    return this.overviewFor === this.overviewChoice ? this.overview : undefined;
  }

  get currentDimension(): StatsDimension | undefined {
    return this.dimensionFor === this.dimensionChoice ? this.dimension : undefined;
  }

  /**
   * A text, so that two equal scopes compare as equal. `JSON.stringify` leaves out an undefined
   * `staffId`, giving for instance {"startDate":"2024-02-24","endDate":"2024-03-01"}.
   */
  private get overviewChoice(): string {
    return JSON.stringify(this.scope);
  }

  private get dimensionChoice(): string {
    return this.overviewChoice + this.activeTab;
  }

  initDateRange(): void {
    Object.assign(this, this.getDateRangeByType(DateType.Last7Days));
  }

  getDateRangeByType(dateType: DateType): DateRange {
    return rangeOf(dateType, this.now()) ?? { startDate: this.startDate, endDate: this.endDate };
  }

  setDateRange(dateType: DateType, startDate?: string, endDate?: string): void {
    // Both dates must be given; a custom choice with one or none keeps the range in force and
    // still reloads.
    const isGiven = dateType === DateType.Custom && startDate && endDate;
    this.dateType = dateType;
    Object.assign(this, isGiven ? { startDate, endDate } : this.getDateRangeByType(dateType));
    this.loadAllData().catch(showLoadFailure);
  }

  setActiveTab(tab: DimensionTab): void {
    this.activeTab = tab;
    this.loadDimension().catch(showLoadFailure);
  }

  setStaffId(staffId: Id | undefined): void {
    this.staffId = staffId;
    this.loadAllData().catch(showLoadFailure);
  }

  async loadAllData(): Promise<void> {
    // A failure of one doesn't stop the other, and if both fail the promise still rejects just
    // once, so the caller shows one toast.
    await Promise.all([this.loadOverview(), this.loadDimension()]);
  }

  async loadOverview(): Promise<void> {
    const load = this.loads.overview.begin();
    // Taken before the request goes out, since the choice may be another by the time the answer
    // comes.
    const choice = this.overviewChoice;
    this.loading = true;
    try {
      const { data } = await fetchStatsOverview(this.scope);
      // When a newer load has begun, `loading` is its to clear; clearing it here would end the
      // indicator too early.
      if (load.late) return;
      // After an `await` the code is outside the action that began it, so the writes need an
      // action of their own. In one action, observers see the answer, its choice and `loading`
      // change together.
      runInAction(() => {
        this.overview = data;
        this.overviewFor = choice;
        this.loading = false;
      });
    } catch (error) {
      if (load.late) return;
      runInAction(() => {
        this.loading = false;
      });
      throw error;
    }
  }

  async loadDimension(): Promise<void> {
    const load = this.loads.dimension.begin();
    const choice = this.dimensionChoice;
    try {
      const { data } = await fetchStatsDimension({ ...this.scope, tab: this.activeTab });
      if (load.late) return;
      runInAction(() => {
        this.dimension = data;
        this.dimensionFor = choice;
      });
    } catch (error) {
      if (!load.late) throw error;
    }
  }

  /** Never fails. A user who gets no staff list isn't treated as a manager, whatever their role. */
  async loadStaffList(): Promise<void> {
    const load = this.loads.staff.begin();
    const staffList = await fetchStatsStaffList().then(
      ({ data }) => data,
      () => [],
    );
    if (load.late) return;
    runInAction(() => {
      this.staffList = staffList;
      this.isManager = staffList.length > 0;
    });
  }

  dispose(): void {
    for (const loads of Object.values(this.loads)) loads.dispose();
  }
}
