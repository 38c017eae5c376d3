/** The wait while the server makes a portrait, and the base of the waits after failures. */
export const PORTRAIT_POLL_INTERVAL_MS = 10_000;
export const PORTRAIT_IDLE_POLL_INTERVAL_MS = 30_000;
export const PORTRAIT_POLL_MAX_MS = 60_000;

/** Reads again and again, never twice at once. */
export class PortraitPoller<Answer> {
  /** Rises with each start and stop: a read counts only in the generation in which it began. */
  private generation = 0;
  private active = false;
  private inFlight = false;
  private consecutiveErrors = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly read: () => Promise<Answer>,
    /** "active" asks for the short wait; false ends the polling. */
    private readonly apply: (answer: Answer) => "active" | "idle" | false,
    /** Says whether to go on. */
    private readonly onError: (error: unknown) => boolean = () => true,
  ) {}

  start(): void {
    if (this.active) return;
    this.active = true;
    this.consecutiveErrors = 0;
    this.generation += 1;
    if (!this.inFlight) this.tick();
  }

  stop(): void {
    this.active = false;
    this.generation += 1;
    clearTimeout(this.timer);
  }

  private async tick(): Promise<void> {
    const own = this.generation;
    this.inFlight = true;
    const settle = await this.read().then(
      (answer) => () => this.waitAfterAnswer(answer),
      (error) => () => this.waitAfterFailure(error),
    );
    this.inFlight = false;
    if (own !== this.generation) {
      // It was started again meanwhile, and has waited for this read to end.
      if (this.active) this.tick();
      return;
    }
    const wait = settle();
    if (wait === undefined) this.stop();
    else if (own === this.generation) this.timer = setTimeout(() => this.tick(), wait);
  }

  private waitAfterAnswer(answer: Answer): number | undefined {
    const pace = this.apply(answer);
    if (pace === false) return undefined;
    this.consecutiveErrors = 0;
    return pace === "active" ? PORTRAIT_POLL_INTERVAL_MS : PORTRAIT_IDLE_POLL_INTERVAL_MS;
  }

  private waitAfterFailure(error: unknown): number | undefined {
    if (!this.onError(error)) return undefined;
    this.consecutiveErrors += 1;
    return Math.min(PORTRAIT_POLL_MAX_MS, PORTRAIT_POLL_INTERVAL_MS * 2 ** this.consecutiveErrors);
  }
}
