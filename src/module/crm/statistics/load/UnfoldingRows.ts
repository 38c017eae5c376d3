import { LoadedValue } from "@/core/async/LoadedValue";
import { sleep } from "@/core/async/sleep";
import { toastFailure } from "@/core/look/toastFailure";
import type { Id } from "@/core/reading/answer";

/** How long the loading toast shows for a pressed row whose sub-rows are cached. */
const CACHED_TOAST_MS = 300;

/** A table's answer, and its rows' sub-rows, which are requested once for each load. */
export class UnfoldingRows<Value, SubRow> extends LoadedValue<Value> {
  private readonly cache = new Map<Id | undefined, SubRow[]>();

  constructor(private readonly cached: "afterToast" | "atOnce" = "afterToast") {
    super({ underToast: true });
  }

  override load(request: Promise<Value>, choice?: unknown): Promise<Value | undefined> {
    this.cache.clear();
    return super.load(request, choice);
  }

  /** A failure is reported and gives no rows. Rejects if late, which leaves the row folded. */
  async subRows(id: Id | undefined, request: () => Promise<SubRow[]>): Promise<SubRow[]> {
    const cached = this.cache.get(id);
    if (cached && this.cached === "atOnce") return cached;

    const load = this.loads.join();
    const answer = cached ? sleep(CACHED_TOAST_MS).then(() => cached) : request();
    const rows = await load.underToast(answer).catch((error) => {
      if (!load.late) toastFailure(error);
    });
    if (load.late) throw new Error("The table has been loaded again");
    if (rows) this.cache.set(id, rows);
    return rows ?? [];
  }
}
