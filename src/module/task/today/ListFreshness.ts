import type { Load } from "@/core/async/latest";
import type { TaskPresentationMode } from "@/session/api/taskContract";

/** A GOVERNED_MVR list of this age is reloaded even if no version has changed. */
const AI_TASK_VIEW_REFRESH_MS = 60_000;

/** The phone's clock may have been set back meanwhile. */
const ageOf = (time: number) => Math.abs(Date.now() - time);

/**
 * Whether a task list has to be reloaded. Once it is outdated, a reload stays due until a valid
 * first page has come: one that fails or is dropped doesn't count.
 */
export class ListFreshness {
  private snapshotRefreshNeeded = false;
  private lastSnapshotRefreshTime = Number.NEGATIVE_INFINITY;
  private lastFetchTime = 0;
  /** The rows are those of an old filter or day. */
  holdsOldRows = false;
  private snapshotReload: { end: Promise<void>; load: Load } | undefined = undefined;

  constructor(private readonly mode: TaskPresentationMode) {}

  /** Settles when the running reload ends; undefined without one, or once it was dropped. */
  get runningReload(): Promise<void> | undefined {
    return this.snapshotReload?.load.late === false ? this.snapshotReload.end : undefined;
  }

  /** No next page fits the old rows, and no reload is running. */
  get needsFirstPage(): boolean {
    return this.holdsOldRows && !this.runningReload;
  }

  /** For the version watch: whether to reload although no version has changed. */
  get isReloadDue(): boolean {
    // A second reload would drop the running one, and on a slow network none would ever arrive.
    if (this.mode === "UNIFIED_V1") return this.snapshotRefreshNeeded && !this.runningReload;
    const age = ageOf(this.lastSnapshotRefreshTime);
    return this.snapshotRefreshNeeded || age >= AI_TASK_VIEW_REFRESH_MS;
  }

  /** No page of any kind has come for this long. */
  isStale(ms: number): boolean {
    return ageOf(this.lastFetchTime) > ms;
  }

  markOutdated(): void {
    this.snapshotRefreshNeeded = true;
  }

  /** The filter or the day has changed. */
  expireRows(): void {
    this.holdsOldRows = true;
    this.markOutdated();
  }

  reloadBegan(end: Promise<void>, load: Load): void {
    this.snapshotReload = { end, load };
  }

  /** Returns whether old rows are left, with no newer reload to replace them. */
  reloadEnded(end: Promise<void>): boolean {
    if (this.snapshotReload?.end !== end) return false;
    this.snapshotReload = undefined;
    return this.holdsOldRows;
  }

  /** A next page may be the first to show that the rows before it are outdated. */
  pageTaken(page: { isFirst: boolean; isBroken: boolean; hasMoved: boolean }): void {
    this.lastFetchTime = Date.now();
    this.holdsOldRows = false;
    if (page.isBroken || (page.hasMoved && !page.isFirst)) this.markOutdated();
    else if (page.isFirst) {
      this.snapshotRefreshNeeded = false;
      this.lastSnapshotRefreshTime = this.lastFetchTime;
    }
  }

  /** A reload that nobody waited for has failed: the next focus tries again. */
  quietReloadFailed(): void {
    this.lastFetchTime = 0;
  }
}
