import { makeObservable, observable, observableRef, runInAction } from "mobx";
import type { Period } from "@/component/calendar/period";
import { LatestLoads } from "@/core/async/latest";
import { RefreshState } from "@/core/list/refreshState";
import { toastFailure } from "@/core/look/toastFailure";
import { asDate, asNumber, asPage, asText, type Checked, type Id } from "@/core/reading/answer";
import { isSameJson } from "@/core/reading/json";
import { dataOf } from "@/core/reading/success";
import { staffPerformanceConsistStat, staffPerformanceDetailStat } from "@/session/api/gateway";
import { asComposition, type Composition } from "../statistics/cards/cardData";

export const readRecords = asPage(
  {
    customerName: asText,
    matName: asText,
    totalSum: asText,
    proDate: asDate,
    payDate: asDate,
    competeDate: asDate,
  },
  { totalSum: asNumber },
);

export type PerformanceRecord = Checked<typeof readRecords>["rows"][number];

const NO_COMPOSITION = asComposition(undefined);

/**
 * One person's performance by class, and the records behind it. `fetchBeside` loads what the screen
 * shows next to them: all three appear together or not at all. After a failure the old data stay,
 * unless they belong to another period.
 */
export class StaffRecordsStore<Beside = undefined> {
  composition = NO_COMPOSITION;
  records: PerformanceRecord[] = [];
  beside: Beside | undefined = undefined;
  /** For the table of records: whether it has had an answer. */
  refreshState = RefreshState.Waiting;

  /** The composition's own period, once one has been chosen for it. */
  private chosen: Period | undefined;
  /** The period of `composition`. */
  private composed: Period | undefined;
  private readonly loads = new LatestLoads();
  private readonly compositionLoads = new LatestLoads();

  constructor(
    readonly staffId: Id | undefined,
    private readonly fetchBeside?: () => Promise<Beside>,
  ) {
    makeObservable(this, {
      composition: observableRef,
      records: observableRef,
      beside: observableRef,
      refreshState: observable,
    });
  }

  /** If a period is chosen for the composition meanwhile, that period's answer stays. */
  async load(days: Period, { showsLoading = true, showsFailure = true } = {}): Promise<void> {
    const load = this.loads.begin();
    const compositionLoad = this.compositionLoads.begin();
    const period = this.chosen ?? days;
    this.setUnanswered(RefreshState.Waiting);
    const request = Promise.all([
      this.fetchComposition(period),
      staffPerformanceDetailStat(this.query(days)).then(dataOf).then(readRecords),
      this.fetchBeside?.(),
    ]);
    try {
      const [composition, records, beside] = await (showsLoading
        ? load.underToast(request)
        : request);
      if (load.late) return;
      runInAction(() => {
        if (!compositionLoad.late) this.compose(period, composition);
        this.records = records.rows;
        this.beside = beside;
        this.refreshState = RefreshState.Idle;
      });
    } catch (error) {
      if (load.late) return;
      if (!compositionLoad.late && !isSameJson(period, this.composed)) this.empty(period);
      this.setUnanswered(RefreshState.Failure);
      if (showsFailure) toastFailure(error);
    }
  }

  async loadComposition(days: Period): Promise<void> {
    this.chosen = days;
    const load = this.compositionLoads.begin();
    try {
      const composition = await this.fetchComposition(days);
      if (!load.late) this.compose(days, composition);
    } catch (error) {
      if (load.late) return;
      if (!isSameJson(days, this.composed)) this.compose(days, NO_COMPOSITION);
      toastFailure(error);
    }
  }

  dispose(): void {
    this.loads.dispose();
    this.compositionLoads.dispose();
  }

  private compose(period: Period, composition: Composition): void {
    runInAction(() => {
      this.composed = period;
      this.composition = composition;
    });
  }

  private empty(period: Period): void {
    runInAction(() => {
      this.compose(period, NO_COMPOSITION);
      this.records = [];
      this.refreshState = RefreshState.Waiting;
    });
  }

  private setUnanswered(state: RefreshState): void {
    runInAction(() => {
      if (this.refreshState !== RefreshState.Idle) this.refreshState = state;
    });
  }

  private async fetchComposition(days: Period): Promise<Composition> {
    return asComposition(dataOf(await staffPerformanceConsistStat(this.query(days))));
  }

  private query({ startDate, endDate }: Period) {
    return {
      staffId: this.staffId,
      receivePaymentTimeBegin: startDate,
      receivePaymentTimeEnd: endDate,
    };
  }
}
