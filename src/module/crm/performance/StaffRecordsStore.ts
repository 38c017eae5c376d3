/*
 * Loads and holds what a screen shows about one person's performance. `load` fetches the
 * composition, the records and the optional extra together, then files them in two LoadedValues,
 * so that `loadComposition` can later replace the composition alone. The getters fall back to
 * empty values until an answer is there. The owner must call `dispose` when done.
 */
import type { Period } from "@/component/calendar/period";
import { LoadedValue } from "@/core/async/LoadedValue";
import type { RefreshState } from "@/core/list/refreshState";
import { toastFailure } from "@/core/look/toastFailure";
import { asDate, asNumber, asPage, asText, type Checked, type Id } from "@/core/reading/answer";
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

/**
 * One shared object, so `composition` returns the same reference for as long as nothing is loaded.
 */
const NO_COMPOSITION = asComposition(undefined);

/**
 * One person's performance by class, and the records behind it. `fetchBeside` loads what the screen
 * shows next to them: all three appear together or not at all.
 */
export class StaffRecordsStore<Beside = undefined> {
  private readonly composed = new LoadedValue<Composition>();
  private readonly others;
  /** The composition's own period, once one has been chosen for it. */
  private chosen: Period | undefined;

  constructor(
    readonly staffId: Id | undefined,
    private readonly fetchBeside?: () => Promise<Beside>,
    options = { underToast: true },
  ) {
    this.others = new LoadedValue<{ records: PerformanceRecord[]; beside?: Beside }>(options);
  }

  get composition(): Composition {
    return this.composed.value ?? NO_COMPOSITION;
  }

  get records(): PerformanceRecord[] {
    return this.others.value?.records ?? [];
  }

  get beside(): Beside | undefined {
    return this.others.value?.beside;
  }

  /** For the table of records. */
  get refreshState(): RefreshState {
    return this.others.refreshState;
  }

  /** If a period is chosen for the composition meanwhile, that period's answer stays. */
  async load(days: Period, tell = toastFailure): Promise<void> {
    // A period chosen for the composition outlasts later loads: after `loadComposition` for March,
    // `load` for January fetches January's records but March's composition.
    const period = this.chosen ?? days;
    // If one request fails, the whole group rejects. Without `fetchBeside` its place is simply
    // undefined.
    const answers = Promise.all([
      this.fetchComposition(period),
      staffPerformanceDetailStat(this.query(days)).then(dataOf).then(readRecords),
      this.fetchBeside?.(),
    ]);
    // Both parts derive from the same group, so a failure reaches both loads. The composition's
    // load gets an empty handler, which leaves `tell` to report it once.
    const composition = answers.then(([first]) => first);
    const others = answers.then(([_, { rows }, beside]) => ({ records: rows, beside }));
    await Promise.all([
      this.composed.load(composition, period, () => {}),
      this.others.load(others, days, tell),
    ]);
  }

  async loadComposition(days: Period): Promise<void> {
    // Set before the request starts, so a `load` that begins meanwhile already uses this period.
    this.chosen = days;
    await this.composed.load(this.fetchComposition(days), days);
  }

  dispose(): void {
    this.composed.dispose();
    this.others.dispose();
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
