import { makeAutoObservable } from "mobx";

const WAIT_SECONDS = 60;

/** The time until another verification code may be requested. */
export class ResendCountdown {
  /** Time left to wait; undefined when a code may be requested. */
  seconds: number | undefined = undefined;
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor() {
    makeAutoObservable<this, "timer">(this, { timer: false }, { autoBind: true });
  }

  get title(): string {
    const isCounting = this.seconds !== undefined && this.seconds < WAIT_SECONDS;
    return isCounting ? `${this.seconds}秒后重发` : "获取验证码";
  }

  start(): void {
    this.stop();
    this.seconds = WAIT_SECONDS;
    const begun = Date.now();
    this.timer = setInterval(() => this.tick(begun), 1000);
  }

  stop(): void {
    clearInterval(this.timer);
    this.seconds = undefined;
  }

  private tick(begun: number): void {
    const left = WAIT_SECONDS - Math.floor((Date.now() - begun) / 1000);
    if (left <= 0) this.stop();
    else this.seconds = left;
  }
}
