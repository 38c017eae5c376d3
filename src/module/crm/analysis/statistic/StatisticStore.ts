/*
 * Holds the dates and the loaded data of the statistics screen. Each fetch method sends its
 * request for the dates now set, checks the answer with a reader and returns the fields to store;
 * the private `load` writes them in one action. Loads are counted separately by kind, so a newer
 * load of clues doesn't cancel one of staff. Failures are shown as a toast, except for clues,
 * where the caller gets the rejection.
 */
import { makeAutoObservable, runInAction } from "mobx";
import { DateChooseMode } from "@/component/calendar/period";
import { LatestLoads } from "@/core/async/latest";
import { dateUtils } from "@/core/date/dateUtils";
import { toastFailure } from "@/core/look/toastFailure";
import { asNumberOrZero, asPage, asRecord, asText } from "@/core/reading/answer";
import {
  fetchDeptTaskStat,
  fetchMyTaskList,
  fetchStaticCard,
  fetchStaticListByClue,
  fetchStaticListByDep,
  fetchStaticListByStaff,
} from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { isManager } from "@/session/roles";
import { depHeaderData, EnumCondition, staffHeaderData } from "./statisticColumns";

const readAnyRecord = withData(asRecord({}));
const readAnyRows = withData(asPage({}));
const readClues = withData(asPage({ keyWord: asText, changeStatDTO: asRecord({}) }));
/**
 * Missing counts must become zero here, since `withNewCustomers` adds the two and undefined would
 * give NaN.
 */
const readPeople = withData(
  asPage({ retailNewCustomerCount: asNumberOrZero, wholesaleNewCustomerCount: asNumberOrZero }),
);

/**
 * Two retail and three wholesale customers give a `newCustomerCount` of 5.
 */
const withNewCustomers = ({ data }: ReturnType<typeof readPeople>) =>
  data.rows.map((row) => ({
    ...row,
    newCustomerCount: row.retailNewCustomerCount + row.wholesaleNewCustomerCount,
  }));

type Kind = "card" | "clues" | "people" | "myTasks" | "depTasks";

/** The state of a statistics screen with three tabs: tasks, clues and staff. */
export class StatisticStore {
  readonly tabsList = [
    { key: "task", title: "任务进展" },
    { key: "clue", title: "线索分析" },
    { key: "staff", title: "员工分析" },
  ];
  startDate = dateUtils.currentDate();
  endDate = dateUtils.currentDate();
  mode = DateChooseMode.day;
  offset = 0;
  page = 0;
  tabIndex = 0;
  staticData: object = {};
  staffSumData: object = {};
  depSumData: object = {};
  staticCityList: object[] = [];
  staticMarketList: object[] = [];
  staticStaffList: object[] = [];
  staticDepList: object[] = [];
  myTaskList: object[] = [];
  depTaskStatList: object[] = [];

  /**
   * Filled on first use, one entry per kind, and kept out of what MobX observes.
   */
  private readonly loads = new Map<Kind, LatestLoads>();

  constructor() {
    // `loads` is private, so it has to be named in the type argument before it can be excluded.
    makeAutoObservable<this, "loads">(this, { tabsList: false, loads: false });
  }

  get staffHeaderData() {
    return staffHeaderData;
  }

  get depHeaderData() {
    return depHeaderData;
  }

  /**
   * Tasks belong to a single day: in any mode but day, today's date is used instead of the chosen
   * range.
   */
  get taskDate(): string {
    return this.mode === DateChooseMode.day ? this.startDate : dateUtils.currentDate();
  }

  private get range() {
    return { createdDateBegin: this.startDate, createdDateEnd: this.endDate };
  }

  getStaticCardData(): Promise<void> {
    return this.load("card", async () => ({
      staticData: readAnyRecord(await fetchStaticCard(this.range)).data,
    })).catch(toastFailure);
  }

  /** Rejects on failure: the caller reports it. */
  fetchDataByClue(): Promise<void> {
    // Taken once: the two requests below run one after the other, and a change of dates between
    // them would otherwise mix two ranges.
    const { range } = this;
    const rowsBy = async (condition: EnumCondition) => {
      const { data } = readClues(await fetchStaticListByClue({ ...range, condition }));
      return data.rows.map(({ changeStatDTO, keyWord }) => ({ ...changeStatDTO, keyWord }));
    };
    // Cities are requested only after the markets have arrived. If either fails, neither list is
    // replaced.
    return this.load("clues", async () => ({
      staticMarketList: await rowsBy(EnumCondition.market),
      staticCityList: await rowsBy(EnumCondition.city),
    }));
  }

  fetchDataByStaff(): Promise<void> {
    return this.load("people", async () => {
      // Both requests run at once, and the results keep the order of the calls: staff first, then
      // departments.
      const [staticStaffList, staticDepList] = await Promise.all(
        [fetchStaticListByStaff, fetchStaticListByDep].map((call) =>
          call(this.range).then(readPeople).then(withNewCustomers),
        ),
      );
      return { staticStaffList, staticDepList };
    }).catch(toastFailure);
  }

  async fetchTaskData(): Promise<void> {
    // For anyone but a manager the second item is simply false, which `Promise.all` accepts. Each
    // part handles its own failure, so one doesn't hold up the other.
    await Promise.all([this.getMyTask(), isManager() && this.getDepTaskStat()]);
  }

  getMyTask(): Promise<void> {
    return this.load("myTasks", async () => ({
      myTaskList: readAnyRows(await fetchMyTaskList({ taskDate: this.taskDate })).data.rows,
    })).catch(toastFailure);
  }

  getDepTaskStat(): Promise<void> {
    return this.load("depTasks", async () => ({
      depTaskStatList: readAnyRows(await fetchDeptTaskStat({ taskDate: this.taskDate })).data.rows,
    })).catch(toastFailure);
  }

  /** Stores the fields that a load brings. Of each kind only the newest load counts or can fail. */
  private async load(
    kind: Kind,
    fetchFields: () => Promise<Partial<StatisticStore>>,
  ): Promise<void> {
    // The same `LatestLoads` must serve every load of a kind, or an older one couldn't be
    // recognised as late.
    const loads = this.loads.get(kind) ?? new LatestLoads();
    this.loads.set(kind, loads);
    // Begun before the request goes out, so that loads are ranked by when they started and not by
    // when they were answered.
    const load = loads.begin();
    try {
      const fields = await fetchFields();
      // Code after an `await` is no longer inside the MobX action, hence `runInAction`; it also
      // makes the fields change together.
      if (!load.late) runInAction(() => Object.assign(this, fields));
    } catch (error) {
      // The failure of an outdated load is dropped, and its promise resolves as if it had
      // succeeded.
      if (!load.late) throw error;
    }
  }
}
