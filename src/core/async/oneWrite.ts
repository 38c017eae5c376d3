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
   * For a write that ends the form: closes the screen, if it is still on top after so many seconds.
   * The control stays dead from now on, also when another screen has come over the form.
   */
  stepBack(seconds?: number): Promise<void>;
}

interface Write<T> {
  send(): Promise<T>;
  /** The loading toast while it runs, with its usual text or with this one. */
  loading?: boolean | string;
  /** Runs also when the user has left the screen: others may have to hear of the change. */
  done?(answer: T, screen: WriteScreen): unknown;
  /** By default a toast says why. */
  failed?(error: unknown, screen: WriteScreen): void;
}

/**
 * One write at a time; the loading toast stops no press. A form, or whatever can be written by
 * itself, has one of these, and its control is dead while `running`:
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

  /** The screen goes and takes the toast with it. The write goes on. */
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
