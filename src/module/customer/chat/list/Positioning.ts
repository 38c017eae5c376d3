/** What the positioning needs of a list. */
export interface Positioned {
  /** Brings the anchor, or the newest message, into view; completes when the list stands still. */
  scroll(): Promise<void>;
  /** Absent without an anchor: then one scroll is all. */
  isAnchorInView?(): boolean;
  onLocated(): void;
  /** From now on an older page can't push the target out of view. */
  onSettled(): void;
}

type Phase = "drawing" | "ready" | "waitingForFrame" | "scrolling" | "over";

/**
 * Scrolls a new list to its anchor or its newest message. Rows get their heights only when they are
 * rendered, so it tries again after each layout, until the anchor is seen or the user drags.
 */
export class Positioning {
  isSettled = false;
  private phase: Phase = "drawing";
  /** An anchor that is in view before any scroll doesn't stand in the middle yet. */
  private hasScrolled = false;
  /** A layout during a scroll can move the anchor again, and may be the last one. */
  private isAttemptOwed = false;
  private isGone = false;
  private frame = 0;

  constructor(private readonly list: Positioned) {}

  /** The list has drawn its first rows. */
  loaded = (): void => {
    if (this.phase === "drawing") this.phase = "ready";
    this.attempt();
  };

  attempt(): void {
    this.isAttemptOwed = this.phase === "scrolling";
    if (this.phase !== "ready") return;
    this.phase = "waitingForFrame";
    this.frame = requestAnimationFrame(() => void this.scroll());
  }

  /** Other rows may be in view now. */
  viewChanged = (): void => {
    if (this.phase === "over" || !this.hasScrolled || !this.list.isAnchorInView?.()) return;
    this.end();
    this.list.onLocated();
  };

  /** The user has begun to drag. */
  interrupt(): void {
    this.end();
    this.settle();
  }

  dispose(): void {
    this.isGone = true;
    this.end();
  }

  private async scroll(): Promise<void> {
    this.phase = this.list.isAnchorInView ? "scrolling" : "over";
    this.hasScrolled = true;
    try {
      await this.list.scroll();
      this.viewChanged();
      this.settle();
    } catch {
      this.hasScrolled = false;
    }
    if (this.phase === "scrolling") this.phase = "ready";
    if (this.isAttemptOwed) this.attempt();
  }

  private end(): void {
    if (this.phase === "waitingForFrame") cancelAnimationFrame(this.frame);
    this.phase = "over";
  }

  private settle(): void {
    if (this.isSettled || this.isGone) return;
    this.isSettled = true;
    this.list.onSettled();
  }
}
