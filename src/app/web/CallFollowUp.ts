import { EventBus, EventTypes } from "@/core/async/events";
import { nowUtils } from "@/core/date/now";
import { isRefusal, JxError } from "@/core/http/errors";
import { toastFailure } from "@/core/look/toastFailure";
import type { AppStateName } from "@/core/platform/types";
import { requireSuccess } from "@/core/reading/success";
import { CallManager } from "@/module/calls/callManager";
import { getLastIncompleteCallLogId } from "@/session/api/gateway";
import { isBackgroundToActive } from "@/session/relay";

const POLL_MS = 1000;

/** A talk can be long and without mobile data. After so many lost polls only every 15th is sent. */
const FREQUENT_POLLS = 60;
const RARE_POLLS = 15;

/** A number that a page has asked to dial, and the customer behind it. */
export interface PageCall {
  id?: string | number;
  calleeNumber: string;
}

interface Dialled {
  formalUserId: string | number | undefined;
  createdDateBegin: string;
}

const real = {
  makeCall: CallManager.makeCall,
  findCallLog: async (call: Dialled) =>
    requireSuccess(await getLastIncompleteCallLogId<{ val?: unknown }>(call)),
  currentTime: nowUtils.currentTime,
};

/**
 * Follows a call that a page has asked for. When the employee is back from it, the server is asked
 * until it has recorded the call; the page then gets the id of the record.
 */
export class CallFollowUp {
  private dialled: Dialled | undefined;
  private timer: ReturnType<typeof setInterval> | undefined;
  private previousAppState: AppStateName | undefined;

  constructor(
    private readonly onFound: (callLogId: unknown) => void,
    private readonly needs = real,
  ) {}

  makePhone({ id, calleeNumber }: PageCall): unknown {
    return this.needs.makeCall(String(calleeNumber ?? ""), () => {
      // Answers about an earlier call no longer matter, and must not end the wait for this one.
      this.resetMakePhoneEvent();
      this.dialled = { formalUserId: id, createdDateBegin: this.needs.currentTime() };
      EventBus.emit(EventTypes.FORMAL_MAKE_PHONE_FOLLOW_COMPLETE, id);
    });
  }

  handleAppStateChange = (next: AppStateName): void => {
    const { previousAppState: previous, dialled } = this;
    this.previousAppState = next;
    if (!previous || !isBackgroundToActive(previous, next) || !dialled) return;
    this.resetMakePhoneEvent();
    if (dialled.formalUserId) this.poll(dialled);
  };

  resetMakePhoneEvent(): void {
    clearInterval(this.timer);
    this.timer = undefined;
    this.dialled = undefined;
  }

  private poll(call: Dialled): void {
    let unanswered = 0;
    const timer = setInterval(async () => {
      unanswered += 1;
      if (unanswered > FREQUENT_POLLS && unanswered % RARE_POLLS !== 0) return;
      try {
        const found = (await this.needs.findCallLog(call)).data?.val;
        unanswered = 0;
        if (!found || timer !== this.timer) return;
        this.resetMakePhoneEvent();
        this.onFound(found);
      } catch (error) {
        if (timer !== this.timer || isUnanswered(error)) return;
        this.resetMakePhoneEvent();
        toastFailure(error);
      }
    }, POLL_MS);
    this.timer = timer;
  }
}

const isUnanswered = (error: unknown): boolean =>
  error instanceof JxError && !error.response && !isRefusal(error);
