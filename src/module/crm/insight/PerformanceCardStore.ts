/*
 * Loads the amounts first and then their growth, and publishes both in one step. Each new load
 * makes the earlier one late, and a late load changes nothing and reports nothing.
 */
import { makeAutoObservable, runInAction } from "mobx";
import type { Period } from "@/component/calendar/period";
import { LatestLoads, type Load } from "@/core/async/latest";
import { toastFailure } from "@/core/look/toastFailure";
import { NO_FIGURE } from "@/core/numbers/figure";
import { numberUtils } from "@/core/numbers/numberUtils";
import { asPage, asText, type Id } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { staffPerfIncreaseStat, staffPerformanceDetStatV2 } from "@/session/api/gateway";

/**
 * Both answers are read alike; in the growth's answer, `performance` holds a percentage.
 */
const readRows = asPage({ proPerformance: asText, performance: asText });
const UNKNOWN = { proPerformance: NO_FIGURE, performance: NO_FIGURE };

/** One person's amounts in a range of days, and how the payments compare with last year's. */
export class PerformanceCardStore {
  proPerformance = "";
  performance = "";
  /** As a fraction; undefined if it couldn't be loaded. */
  growth: number | undefined = 0;
  private readonly loads = new LatestLoads();

  constructor(private readonly staffId: Id | undefined) {
    makeAutoObservable<this, "loads" | "staffId">(this, { loads: false, staffId: false });
  }

  async load({ startDate, endDate }: Period): Promise<void> {
    const load = this.loads.begin();
    const query = {
      receivePaymentTimeBegin: startDate,
      receivePaymentTimeEnd: endDate,
      staffId: this.staffId,
      isPersonal: true,
    };
    await load.underToast(this.show(load, query));
  }

  dispose(): void {
    this.loads.dispose();
  }

  private async show(load: Load, query: object): Promise<void> {
    // Returns undefined, so after a failure the awaited value is undefined too.
    const tell = (error: unknown) => void (load.late || toastFailure(error));
    const amounts = await staffPerformanceDetStatV2(query).then(dataOf).then(readRows).catch(tell);
    if (load.late) return;
    // Failed amounts skip this request, and growth becomes undefined with them.
    const growth =
      amounts && (await staffPerfIncreaseStat(query).then(dataOf).then(readRows).catch(tell));
    if (load.late) return;
    // One action, so that no observer sees new amounts beside the old growth.
    runInAction(() => {
      // After a failure, the earlier range's amounts would be taken for this one's.
      const row = amounts ? amounts.rows[0] : UNKNOWN;
      this.proPerformance = row?.proPerformance ?? "";
      this.performance = row?.performance ?? "";
      // "12.5%" becomes 0.125. An answer without rows gives 0, and only a failure gives undefined.
      this.growth = growth && numberUtils.percentToNumber(growth.rows[0]?.performance ?? 0);
    });
  }
}
