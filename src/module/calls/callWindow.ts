/** Returns the end of the window that contains `now`; `last` is the end of an earlier one. */
type NextEnd = (now: number, last?: number) => number;

/**
 * Counts calls up to a fixed end, then from 0 up to the next. The ends are compared with the clock:
 * timers would stop while the phone sleeps.
 */
export class CallWindow {
  total = 0;
  end = 0;

  constructor(
    private readonly nextEnd: NextEnd,
    private readonly most: number,
  ) {}

  /** One more call would be too many. */
  get isFull(): boolean {
    return this.total + 1 > this.most;
  }

  /** Continues a window from before the app's restart, unless it has ended. */
  continue(end: number, now: number, total = 0): void {
    if (now >= end) return;
    this.end = end;
    this.total = total;
  }

  /**
   * Begins the next window if it is due, and returns whether it did. An end that is too far away
   * dates from before the clock was set back.
   */
  beginWhenDue(now: number): boolean {
    if (now < this.end && this.end <= this.nextEnd(now)) return false;
    this.end = this.nextEnd(now, now < this.end || this.end === 0 ? now : this.end);
    this.total = 0;
    return true;
  }
}

/** Windows of one length, back to back. */
export const fixedWindow =
  (length: number): NextEnd =>
  (now, last = now) =>
    now + length - ((now - last) % length);

export const untilMidnight: NextEnd = (now) => new Date(now).setHours(24, 0, 0, 0);

export const startOfDay = (time: number): number => new Date(time).setHours(0, 0, 0, 0);
