/*
 * Keeps the cards of the task progress and the one table under the active card. A refresh loads
 * the rule cards first, then the table, with the state cards arriving beside it. The active card's
 * id decides whether the rows come from the staff's tasks or from the clues. A new day, card or
 * filter empties the table before its own load starts, so old rows never stand under a new
 * heading. Running loads are dropped by the final call to dispose.
 */
import { makeAutoObservable, observableRef } from "mobx";
import type { PeriodReport } from "@/component/calendar/dateChoice";
import { DateChooseMode } from "@/component/calendar/period";
import { withCachedResults } from "@/component/filter/filterFields";
import type { FilterRecord } from "@/component/filter/types";
import { LoadedValue } from "@/core/async/LoadedValue";
import { LatestLoads } from "@/core/async/latest";
import { RowWrites } from "@/core/async/rowWrites";
import { phoneDay } from "@/core/date/phoneDay";
import { Paging } from "@/core/list/Paging";
import { splitRanges } from "@/core/list/rangeFields";
import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";
import { toastFailure } from "@/core/look/toastFailure";
import type { Id } from "@/core/reading/answer";
import { RuleIdEnum, TaskProgressTabEnum } from "../../taskEnums";
import * as api from "./api";
import { CLUE_FILTER_ITEMS, CLUE_RANGES, defaultCatchFilterData, EFollowOrder } from "./clueFilter";
import {
  type Card,
  clueColumns,
  type ProgressRow,
  STATE_PREFIX,
  stateCard,
  taskColumns,
  taskRow,
} from "./progressTable";

/** How far the staff of a department are with one day's tasks, and with their clues. */
export class TaskProgressStore {
  /** Replaced only when the user chooses: the day chooser takes any new object for a change. */
  period: PeriodReport = today();
  depStaffTaskList: ProgressRow[] = [];
  readonly defaultCatchFilterData = defaultCatchFilterData();
  /**
   * The chosen options as the filter shows them, objects with names included. filterData holds the
   * same choice in the form the requests take.
   */
  catchFilterData: FilterRecord = this.defaultCatchFilterData;
  filterData: FilterRecord = {};
  readonly ranges = CLUE_RANGES;

  /** Task rows and clue rows fill one list, so only the newest load of either kind counts. */
  private readonly table = new Paging();
  /**
   * Holds the answer as it came, while stateCards holds groups already turned into cards. Both
   * getters give an empty list until a value is there.
   */
  private readonly ruleCards = new LoadedValue<{ data: { rows: Card[] } }>();
  private readonly stateCards = new LoadedValue<Card[]>();
  /** The loading toasts of a refresh and of a pressed card. */
  private readonly refreshes = new LatestLoads();
  private readonly cardReloads = new LatestLoads();
  private readonly urges = new RowWrites();

  /**
   * The filter starts on the defaults in both forms: contactFlag is [HAS_CONTACT] in
   * catchFilterData, but the bare code 1 in filterData.
   */
  constructor(public activeRule: Id = RuleIdEnum.todayFollow) {
    const { createdDate } = this.defaultCatchFilterData;
    this.setFilterData({ contactFlag: 1, followOrder: EFollowOrder.FIRST, createdDate });
    // Fields marked as refs notify only when they are assigned, so lists and filters must be
    // replaced, not changed in place. Because of autoBind, methods can be passed on as callbacks.
    makeAutoObservable(
      this,
      {
        period: observableRef,
        depStaffTaskList: observableRef,
        defaultCatchFilterData: false,
        catchFilterData: observableRef,
        filterData: observableRef,
        ranges: false,
      },
      { autoBind: true },
    );
  }

  get originTaskCardList(): Card[] {
    return this.ruleCards.value?.data.rows ?? [];
  }

  get originStatusCardList(): Card[] {
    return this.stateCards.value ?? [];
  }

  get depTaskStatList(): Card[] {
    return [...this.originTaskCardList, ...this.originStatusCardList];
  }

  get isClueAnalysis(): boolean {
    // A rule's id may be a number, so it is made text before the search.
    return String(this.activeRule).includes(STATE_PREFIX);
  }

  get clueAnalysisParams(): FilterRecord {
    // For the card "status_5" this sends the filter with groupId "5".
    return { ...this.filterData, groupId: String(this.activeRule).replace(STATE_PREFIX, "") };
  }

  get taskDate(): string {
    return this.day.startDate;
  }

  private get day(): PeriodReport {
    // Tasks are asked for by single day, so a period of any other mode counts as today.
    return this.period.mode === DateChooseMode.day ? this.period : today();
  }

  get filterItems() {
    return withCachedResults(CLUE_FILTER_ITEMS, this);
  }

  get tableHeaderData() {
    const rows = this.depStaffTaskList;
    return this.isClueAnalysis ? clueColumns(rows) : taskColumns(rows, this.activeRule);
  }

  get tableState() {
    return this.table.refreshState(false);
  }

  /** The cards, then the table of the active one. */
  fetchTaskData(): Promise<void> {
    // If a second refresh begins while the cards load, the first skips its table and leaves it to
    // the newer one.
    const refresh = this.refreshes.begin();
    const loads = this.getDepTaskStat().then(() => (refresh.late ? undefined : this.loadTable()));
    return refresh.underToast(loads);
  }

  chooseDay(period: PeriodReport): Promise<void> {
    // Compared before the assignment, since taskDate is derived from period. Choosing the same day
    // again keeps the rows on show during the reload.
    if (period.startDate !== this.taskDate) this.emptyTable();
    this.period = period;
    return this.fetchTaskData();
  }

  chooseCard(rule: Id): Promise<void> {
    if (rule !== this.activeRule) this.emptyTable();
    this.activeRule = rule;
    return this.cardReloads.begin().underToast(this.loadTable());
  }

  async confirmFilter(values: FilterRecord, raw: FilterRecord): Promise<void> {
    this.emptyTable();
    this.catchFilterData = raw;
    this.setFilterData(values);
    // Both requests read filterData, so it must be set before this line. The rule cards depend on
    // the day alone and aren't loaded again.
    await Promise.all([this.getPotentialStatusData(), this.loadTable()]);
  }

  setFilterData(values: FilterRecord): void {
    this.filterData = splitRanges(values, this.ranges);
  }

  taskUrge(taskId: Id): Promise<void> {
    // Success only shows a toast; the rows stay as they are until the next load.
    return this.urges.of(taskId).run({
      send: () => api.urgeTask(taskId),
      done: () => toast.success("已催办"),
    });
  }

  /** The parameters of the task list behind a pressed count. */
  taskListOf({ staffId, staffName }: ProgressRow, key: string) {
    const { startDate, mode, offset, page } = this.day;
    const { unFinished, finished } = TaskProgressTabEnum;
    // Only the unfinished count opens the unfinished tab; the finished count and the progress
    // column both open the finished one.
    const tabState = key === "waitFinishItemNum" ? unFinished : finished;
    const day = { startDate, endDate: startDate, mode, offset, page };
    return { ...day, tabState, staffId, staffName, taskRuleId: this.activeRule };
  }

  async getDepTaskStat(): Promise<void> {
    const isTaken = await this.ruleCards.load(api.fetchRuleCards(this.taskDate), this.taskDate);
    // Not awaited, so the table doesn't wait for the state cards.
    if (isTaken) void this.getPotentialStatusData();
  }

  /** The state cards are an extra: the user isn't told when they fail. */
  async getPotentialStatusData(): Promise<void> {
    const request = api.fetchStateGroups(this.filterData);
    const cards = request.then(({ data }) => data.rows.map(stateCard));
    await this.stateCards.load(cards, undefined, (error) =>
      logFailure("State cards of the task progress", error),
    );
  }

  private loadTable(): Promise<void> {
    const loading = this.table.first(async (load) => {
      const rows = await (this.isClueAnalysis
        ? this.getClueAnalysisData()
        : this.getStaffTaskStat());
      // Checked after the await, because another card, day or filter may have been chosen in the
      // meantime.
      if (!load.late) this.showRows(rows);
    });
    // The failure is dealt with here, so callers that wait for the table don't have to catch it.
    return loading.catch(toastFailure);
  }

  private async getStaffTaskStat(): Promise<ProgressRow[]> {
    // Kept from before the request: activeRule can change during the await, and the row's
    // pressable keys depend on the rule it was asked for.
    const rule = this.activeRule;
    const { data } = await api.fetchStaffTasks(this.taskDate, rule);
    return data.rows.map((task) => taskRow(task, rule));
  }

  private async getClueAnalysisData(): Promise<ProgressRow[]> {
    return (await api.fetchClues(this.clueAnalysisParams)).data.rows;
  }

  private showRows(rows: ProgressRow[]): void {
    this.depStaffTaskList = rows;
    this.table.accept();
  }

  /**
   * Also drops running loads: "催办" in rows of another card, day or filter would urge the wrong
   * task.
   */
  private emptyTable(): void {
    this.table.loads.dispose();
    this.table.forget();
    this.depStaffTaskList = [];
  }

  dispose(): void {
    const { table, ruleCards, stateCards, refreshes, cardReloads } = this;
    // Urges are not in this list, so one already sent isn't dropped here.
    for (const loads of [table.loads, ruleCards, stateCards, refreshes, cardReloads]) {
      loads.dispose();
    }
  }
}

function today(): PeriodReport {
  const day = phoneDay();
  return { startDate: day, endDate: day, mode: DateChooseMode.day, offset: 0, page: 0 };
}
