import { action, makeObservable, observable, observableRef, runInAction } from "mobx";
import type { Load } from "@/core/async/latest";
import type { CallOptions, QueryApi } from "./api";
import type { QueryIdentity } from "./identity";
import { newRequestId } from "./journal";
import type { Capability, QueryContext, ReadAnswer, ReadOperation } from "./protocol";
import { queryErrorText } from "./texts";

/** A part of the screen: one of these, or a message by its key. */
export type Place =
  | "reports"
  | "report"
  | "versions"
  | "albums"
  | "album"
  | "feedback"
  | "fileStatus"
  | `message ${string}`;

interface Needs {
  api: QueryApi;
  isCurrent: (identity: QueryIdentity) => boolean;
  /** Ends this activation if the failure says that the employee may no longer see its data. */
  rejectChangedScope: (error: unknown) => boolean;
}

interface Reading {
  resourceRef?: string;
  parameters?: object;
  /** If this load is late, the answer is dropped and a failure isn't reported. */
  load?: Load;
}

/**
 * One period in which one identity uses the data query. All that the screen shows belongs to it
 * and is dropped with it. After every `await`, check `active` before going on.
 */
export class Activation {
  context: QueryContext | undefined = undefined;
  feedback = "";
  /**
   * Where the outcome of the employee's last press is shown; a new object each time. `isNews`: the
   * outcome came late, and the employee may have scrolled elsewhere meanwhile.
   */
  spotlight: { place: Place; isNews: boolean } | undefined = undefined;

  private ended = false;
  private readonly cancels = new Set<() => void>();

  constructor(
    readonly identity: QueryIdentity,
    private readonly needs: Needs,
  ) {
    makeObservable(this, {
      context: observableRef,
      feedback: observable,
      spotlight: observableRef,
      tell: action,
      pointAt: action,
      pointAtNews: action,
    });
  }

  get active(): boolean {
    return !this.ended && this.needs.isCurrent(this.identity);
  }

  can(capability: Capability): boolean {
    return this.context?.capabilities.includes(capability) ?? false;
  }

  end(): void {
    this.ended = true;
    for (const cancel of this.cancels) cancel();
    this.cancels.clear();
  }

  /** `about`: the message whose check has failed. */
  tell(feedback: string, about?: Place): void {
    this.feedback = feedback;
    if (about) this.pointAtNews(about, "feedback");
    else if (feedback) this.pointAt("feedback");
  }

  pointAt(place: Place): void {
    this.spotlight = { place, isNews: false };
  }

  /** Points at the news of a message, unless the employee has pressed something else since. */
  pointAtNews(message: Place, place = message): void {
    if (this.spotlight?.place === message) this.spotlight = { place, isNews: true };
  }

  /** Whether to report a failure: not after the activation's end, nor if the failure ends it. */
  outlives(error: unknown): boolean {
    return this.active && !this.needs.rejectChangedScope(error);
  }

  /** Runs a request, which is cancelled if the activation ends. */
  async call<T>(
    request: (api: QueryApi, identity: QueryIdentity, options: CallOptions) => Promise<T>,
  ): Promise<T> {
    let cancelRequest = () => {};
    const cancel = () => cancelRequest();
    this.cancels.add(cancel);
    try {
      return await request(this.needs.api, this.identity, {
        isCurrent: () => this.active,
        onCancel(given) {
          cancelRequest = given;
        },
      });
    } finally {
      this.cancels.delete(cancel);
    }
  }

  async loadContext(): Promise<void> {
    const context = await this.call((api, who, options) => api.queryContext(who, options));
    if (!this.active) return;
    runInAction(() => {
      this.context = context;
    });
  }

  /** A read has no effect, so it needs no journal record. Returns undefined if it fails. */
  async read(
    operation: ReadOperation,
    { resourceRef, parameters, load }: Reading,
  ): Promise<ReadAnswer | undefined> {
    if (!this.context || !this.can(operation) || !this.active) return undefined;
    const { contextRef } = this.context;
    const body = { contextRef, requestId: newRequestId(), operation, resourceRef, parameters };
    try {
      const answer = await this.call((api, who, options) => api.queryOperation(who, body, options));
      return this.active && !load?.late ? answer : undefined;
    } catch (error) {
      if (this.outlives(error) && !load?.late) this.tell(queryErrorText(error));
      return undefined;
    }
  }
}
