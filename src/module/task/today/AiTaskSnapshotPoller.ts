import type { Poller } from "@/core/async/polling";
import { clamp } from "@/core/numbers/clamp";

export const AI_TASK_POLL_BASE_MS = 3000;
export const AI_TASK_POLL_MAX_MS = 30_000;

/** Doubles with each failure, and is spread by a tenth so that the phones don't ask in step. */
export function aiTaskPollDelay(consecutiveErrors: number, random = Math.random): number {
  const doubled = AI_TASK_POLL_BASE_MS * 2 ** clamp(consecutiveErrors, 0, 10);
  return Math.round(Math.min(AI_TASK_POLL_MAX_MS, doubled) * (0.9 + 0.2 * clamp(random(), 0, 1)));
}

/** Runs a check again and again, one at a time unless restarted. Failures lengthen the pauses. */
export class AiTaskSnapshotPoller implements Poller {
  private active = false;
  /** Raised by each start and stop: a check that began before schedules no further one. */
  private generation = 0;
  private consecutiveErrors = 0;
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;

  constructor(
    private readonly check: (first: boolean) => Promise<unknown>,
    private readonly random = Math.random,
  ) {}

  start(): void {
    if (this.active) return;
    this.active = true;
    this.generation += 1;
    void this.tick(this.generation, true);
  }

  stop(): void {
    this.active = false;
    this.generation += 1;
    clearTimeout(this.timer);
  }

  private async tick(generation: number, first: boolean): Promise<void> {
    let failed = false;
    try {
      await this.check(first);
    } catch {
      failed = true;
    }
    if (generation !== this.generation) return;
    this.consecutiveErrors = failed ? this.consecutiveErrors + 1 : 0;
    const delay = aiTaskPollDelay(this.consecutiveErrors, this.random);
    this.timer = setTimeout(() => this.tick(generation, false), delay);
  }
}
