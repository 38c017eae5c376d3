import { action, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { requirePage } from "@/core/list/pageAnswer";
import { toastFailure } from "@/core/look/toastFailure";
import { asFigure, type Figure, NO_FIGURE } from "../figure";

/** The data of an answer. A refusal that the HTTP client lets pass mustn't read as no data. */
export const dataOf = <Answer extends { data?: unknown }>(answer: Answer): Answer["data"] =>
  requirePage(answer).data;

/** The newest answer to one kind of request. A failure is told and leaves the answer before it. */
export class LoadedValue<Value> {
  value: Value | undefined = undefined;
  isLoading = true;
  /** The last load that ended has failed. */
  hasFailed = false;
  protected readonly loads = new LatestLoads();

  constructor(private readonly options: { underToast?: boolean } = {}) {
    makeObservable<this, "end">(this, {
      value: observableRef,
      isLoading: observable,
      hasFailed: observable,
      end: action,
    });
  }

  /** A load has failed and none has succeeded yet. */
  get isUnknown(): boolean {
    return this.hasFailed && this.value === undefined;
  }

  /** A figure of the answer as a card shows it. */
  figure(field: keyof Value): Figure {
    return this.isUnknown ? NO_FIGURE : (asFigure(this.value?.[field]) ?? 0);
  }

  /** Gives the answer if it was taken. */
  async load(request: Promise<Value>): Promise<Value | undefined> {
    const load = this.loads.begin();
    runInAction(() => {
      this.isLoading = true;
    });
    try {
      const value = await (this.options.underToast ? load.underToast(request) : request);
      if (load.late) return undefined;
      this.end(value, false);
      return value;
    } catch (error) {
      if (load.late) return undefined;
      this.end(this.value, true);
      toastFailure(error);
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
