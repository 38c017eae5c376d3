import { observable, runInAction } from "mobx";
import { toast } from "../look/toast";
import { toastFailure } from "../look/toastFailure";
import { NavigationService } from "../navigation/NavigationService";
import { loginCount } from "../storage/login";
import { sleep } from "./sleep";

/** The screen on which the write's control was pressed. */
export interface WriteScreen {
  readonly isOnTop: boolean;
  /**
   * For a write that completes the form: closes the screen after `seconds`, if it is still on top.
   * The control stays disabled from now on, even if another screen covers the form.
   */
  stepBack(seconds?: number): Promise<void>;
}

interface Write<T> {
  send(): Promise<T>;
  /** Shows the loading toast while the write runs; a string replaces the usual text. */
  loading?: boolean | string;
  /** Also called when the user has left the screen: others may need to know of the change. */
  done?(answer: T, screen: WriteScreen): unknown;
  /** By default a toast says why. */
  failed?(error: unknown, screen: WriteScreen): void;
}

/**
 * Runs one write at a time, since the loading toast doesn't block presses. Each form, and whatever
 * else is saved separately, has one of these, and its control is disabled while `running`:
 *
 *     this.saving.run({
 *       send: () => saveReview(form),
 *       loading: true,
 *       done: (_answer, screen) => screen.stepBack(),
 *     });
 *
 * After another login neither `done` nor `failed` is called.
 */
export class OneWrite {
  private readonly busy = observable.box(false);
  private isOver = false;
  private endToast: (() => void) | undefined;

  get running(): boolean {
    return this.busy.get();
  }

  /** Does nothing while another one runs. */
  async run<T>(write: Write<T>): Promise<void> {
    if (this.running) return;
    runInAction(() => this.busy.set(true));
    try {
      await this.carryOut(write);
    } finally {
      runInAction(() => this.busy.set(this.isOver));
    }
  }

  /** For when the screen closes: removes the toast. The write goes on. */
  dispose(): void {
    this.endToast?.();
  }

  private async carryOut<T>({
    send,
    loading,
    done,
    failed = toastFailure,
  }: Write<T>): Promise<void> {
    const login = loginCount();
    const screen = this.presentScreen();
    if (loading) this.endToast = toast.hold(loading === true ? undefined : loading);
    let report: () => unknown;
    try {
      const answer = await send();
      report = () => done?.(answer, screen);
    } catch (error) {
      report = () => failed(error, screen);
    }
    this.endToast?.();
    if (login === loginCount()) await runInAction(report);
  }

  private presentScreen(): WriteScreen {
    const key = NavigationService.getCurrentRouteKey();
    const isOnTop = () => key === NavigationService.getCurrentRouteKey();
    return {
      get isOnTop() {
        return isOnTop();
      },
      stepBack: async (seconds) => {
        this.isOver = true;
        if (seconds) await sleep(seconds * 1000);
        if (isOnTop()) NavigationService.pop();
      },
    };
  }
}
