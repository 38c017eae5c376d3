import { action, makeObservable, observable, observableRef, runInAction } from "mobx";
import { RefreshState } from "../list/refreshState";
import { toastFailure } from "../look/toastFailure";
import { asFigure, type Figure, NO_FIGURE } from "../numbers/figure";
import { LatestLoads } from "./latest";

/**
 * The newest answer to one kind of request. After a failure, which is reported, the previous answer
 * stays only if it was for the same choice: last month's figures mustn't be shown as today's.
 */
export class LoadedValue<Value> {
  value: Value | undefined = undefined;
  isLoading = true;
  /** The last load that ended has failed. */
  hasFailed = false;
  /** The choice that `value` answers. */
  private answered: string | undefined;
  protected readonly loads = new LatestLoads();

  constructor(private readonly options: { underToast?: boolean } = {}) {
    makeObservable<this, "end">(this, {
      value: observableRef,
      isLoading: observable,
      hasFailed: observable,
      end: action,
    });
  }

  /** The last load has failed, and there is no earlier answer to show. */
  get isUnknown(): boolean {
    return this.hasFailed && this.value === undefined;
  }

  /** For a table that shows the answer: whether it has one. */
  get refreshState(): RefreshState {
    if (this.value !== undefined) return RefreshState.Idle;
    return this.isLoading ? RefreshState.Waiting : RefreshState.Failure;
  }

  /** A figure of the answer as a card shows it. */
  figure(field: keyof Value): Figure {
    return this.orUnknown(asFigure(this.value?.[field]) ?? 0);
  }

  /** What a card shows for the answer, or "—" when the answer is unknown. */
  orUnknown<Shown>(shown: Shown): Shown | typeof NO_FIGURE {
    return this.isUnknown ? NO_FIGURE : shown;
  }

  /**
   * Resolves with the answer, or with undefined if it failed or came too late. `choice` is the
   * period or whatever else the request was for; `tell` reports a failure.
   */
  async load(
    request: Promise<Value>,
    choice?: unknown,
    tell: (error: unknown) => void = toastFailure,
  ): Promise<Value | undefined> {
    const load = this.loads.begin();
    const asked = JSON.stringify(choice);
    runInAction(() => {
      this.isLoading = true;
    });
    try {
      const value = await (this.options.underToast ? load.underToast(request) : request);
      if (load.late) return undefined;
      this.answered = asked;
      this.end(value, false);
      return value;
    } catch (error) {
      if (load.late) return undefined;
      this.end(asked === this.answered ? this.value : undefined, true);
      tell(error);
      return undefined;
    }
  }

  dispose(): void {
    this.loads.dispose();
  }

  private end(value: Value | undefined, hasFailed: boolean): void {
    this.value = value;
    this.hasFailed = hasFailed;
    this.isLoading = false;
  }
}
