import { logFailure } from "@/core/log/failure";
import { deviceStorage } from "@/core/platform/storage";
import { type CallLimitData, readCallLimitData } from "./callLimitData";
import { CallWindow, fixedWindow, startOfDay, untilMidnight } from "./callWindow";

const STORAGE_KEY = "callLimitData";
const SAVE_EVERY_MS = 30_000;
const INTERVAL_MS = 5000;
const CALLS_TO_ONE_NUMBER = 3;

export interface LimitAnswer {
  pass: boolean;
  /** The question of the first limit that the call would exceed. */
  message: string;
}

/**
 * Counts the calls of this phone and says when the next one needs a confirmation. Times and days
 * are those of the phone's own clock and time zone.
 */
export class CallLimiter {
  /** When the last attempt passed the interval check, or the last call was placed; 0 for never. */
  private lastCallTime = 0;
  /** Today's calls by number, as it was dialled. */
  private callCounts = new Map<string, number>();
  private readonly minute = new CallWindow(fixedWindow(60_000), 3);
  private readonly thirtyMinutes = new CallWindow(fixedWindow(1_800_000), 30);
  private readonly day = new CallWindow(untilMidnight, 300);
  private started: Promise<void> | undefined;

  constructor(
    private readonly storage = deviceStorage,
    private readonly now = () => Date.now(),
  ) {}

  /** Reads the stored counters; await this before using them. Only the first call does anything. */
  init(): Promise<void> {
    this.started ??= this.start();
    return this.started;
  }

  private async start(): Promise<void> {
    try {
      const data = readCallLimitData(await this.storage.getItem(STORAGE_KEY));
      if (data) this.restore(data);
    } catch (error) {
      logFailure("reading the call limits", error);
    }
    this.beginDueWindows();
    setInterval(() => this.saveToStorage(), SAVE_EVERY_MS);
  }

  /** After a restart the short windows count from 0 again, but end when they would have ended. */
  private restore(data: CallLimitData): void {
    const now = this.now();
    this.lastCallTime = data.lastCallTime;
    if (startOfDay(data.dayStartTime) === startOfDay(now)) {
      this.callCounts = new Map(Object.entries(data.callCounts));
      this.day.continue(untilMidnight(now), now, data.totalCallsInDay);
    }
    this.minute.continue(data.minuteTimerTarget, now);
    this.thirtyMinutes.continue(data.thirtyMinuteTimerTarget, now);
  }

  /** Reports only the first limit that the call would exceed. */
  checkAllLimits(number: string): LimitAnswer {
    if (!this.checkIntervalLimit()) {
      return refuse("您此次拨号与上一次的间隔稍短，为避免影响通话质量，确认要继续拨号吗？");
    }
    if (!this.checkFrequencyLimit(number)) {
      return refuse("当前号码今日已累计拨打次数过多，为避免不必要的打扰，建议您明天再拨");
    }
    const { isAllowed, message } = this.checkQuotaLimit();
    return { pass: isAllowed, message };
  }

  /** An attempt that passes starts the next interval, whatever becomes of its call. */
  checkIntervalLimit(): boolean {
    const now = this.now();
    const since = now - this.lastCallTime;
    // A negative interval: the phone's clock was set back.
    if (this.lastCallTime > 0 && since >= 0 && since <= INTERVAL_MS) return false;
    this.lastCallTime = now;
    return true;
  }

  checkFrequencyLimit(number: string): boolean {
    this.beginDueWindows();
    return (this.callCounts.get(number) ?? 0) < CALLS_TO_ONE_NUMBER;
  }

  checkQuotaLimit(): { isAllowed: boolean; message: string } {
    this.beginDueWindows();
    const message = this.minute.isFull
      ? "当前拨号操作过于频繁，为保障通话稳定性，建议您稍等 1 分钟后再尝试拨号"
      : this.thirtyMinutes.isFull
        ? "当前号码拨打次数过多，为避免频繁操作影响体验，建议您 30 分钟后再尝试拨号"
        : this.day.isFull
          ? "当前号码今日已达拨打上限，为保障您的使用安全，建议您明天再继续尝试拨号"
          : "";
    return { isAllowed: message === "", message };
  }

  incrementCallCounts(number: string): void {
    this.beginDueWindows();
    this.callCounts.set(number, (this.callCounts.get(number) ?? 0) + 1);
    for (const window of [this.minute, this.thirtyMinutes, this.day]) window.total += 1;
    this.lastCallTime = this.now();
    // The phone's dialler takes the foreground now, and the system may kill the app behind it.
    void this.saveToStorage();
  }

  async saveToStorage(): Promise<void> {
    this.beginDueWindows();
    const data: CallLimitData = {
      lastCallTime: this.lastCallTime,
      callCounts: Object.fromEntries(this.callCounts),
      totalCallsInDay: this.day.total,
      dayStartTime: this.getDayStartTime(),
      minuteTimerTarget: this.minute.end,
      thirtyMinuteTimerTarget: this.thirtyMinutes.end,
      dayTimerTarget: this.day.end,
    };
    // If this fails, the next save writes it all again.
    await this.storage.setItem(STORAGE_KEY, JSON.stringify(data)).catch(() => {});
  }

  getDayStartTime(): number {
    return startOfDay(this.now());
  }

  private beginDueWindows(): void {
    const now = this.now();
    this.minute.beginWhenDue(now);
    this.thirtyMinutes.beginWhenDue(now);
    if (this.day.beginWhenDue(now)) this.callCounts.clear();
  }
}

const refuse = (message: string): LimitAnswer => ({ pass: false, message });

/** Shared by the whole app. */
export const CallLimitManager = new CallLimiter();
