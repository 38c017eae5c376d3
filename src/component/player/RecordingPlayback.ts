/*
 * Keeps the playing state of one widget and links it to the player that widgets share. A press
 * changes the state at once; the sound follows after the readiness check, and reports then flow
 * back through `onReport` into `apply`. Since the check can outlast the user's patience, pausing,
 * stopping and being taken over all abort the pending start.
 */
import { makeAutoObservable } from "mobx";
import { latestEvery } from "@/core/async/latestEvery";
import type { AudioReport } from "@/core/platform/types";
import { isRecordingReady } from "./probe";
import { type PlayerHolder, type SharedPlayer, sharedPlayer } from "./sharedPlayer";

const REPORT_MS = 10;

interface Needs {
  /** Called if the recording can't be played yet, so that the widget tells the user. */
  onConverting: () => void;
  player?: SharedPlayer;
  isReady?: typeof isRecordingReady;
}

/** Playing one recording in one widget: what the widget shows, and what a press does. */
export class RecordingPlayback implements PlayerHolder {
  /** Played time and length in milliseconds; a length of 0 isn't known yet. */
  position = 0;
  total: number;
  /** The played share, as the width of the bar's filled part. */
  progress = "0%";
  private state: "idle" | "playing" | "paused" = "idle";

  /** The start in progress. Once aborted it has no effect, however late the server answers. */
  private starting: AbortController | null = null;
  /**
   * Lets through at most the newest report per interval; a held one can arrive later, which is why
   * `reset` cancels it.
   */
  private readonly onReport = latestEvery(REPORT_MS, (report: AudioReport) => this.apply(report));
  private readonly player: SharedPlayer;
  private readonly isReady: typeof isRecordingReady;
  private readonly onConverting: () => void;

  constructor(
    private readonly uri: string,
    duration: number,
    needs: Needs,
  ) {
    this.total = duration;
    this.player = needs.player ?? sharedPlayer;
    this.isReady = needs.isReady ?? isRecordingReady;
    this.onConverting = needs.onConverting;
    // These fields aren't drawn, so MobX leaves them alone. Being private, they must be named in
    // the type argument to be accepted as keys.
    makeAutoObservable<
      this,
      "uri" | "starting" | "onReport" | "player" | "isReady" | "onConverting"
    >(this, {
      uri: false,
      starting: false,
      onReport: false,
      player: false,
      isReady: false,
      onConverting: false,
    });
  }

  get playing(): boolean {
    return this.state === "playing";
  }

  get paused(): boolean {
    return this.state === "paused";
  }

  press(): void {
    if (this.playing) this.pause();
    else if (this.paused) this.resume();
    else this.startPlay();
  }

  startPlay(): void {
    if (this.playing) return;
    this.reset();
    this.state = "playing";
    void this.start();
  }

  stop(): void {
    this.endStart();
    this.player.stop(this);
    this.reset();
  }

  /**
   * The player already belongs to another holder, so only this widget's own state is cleared.
   */
  onTakenOver(): void {
    this.endStart();
    this.reset();
  }

  setDuration(duration: number): void {
    if (duration === this.total) return;
    this.position = 0;
    this.total = duration;
  }

  /**
   * Without the abort, a pause during the check would be followed by sound once the answer came.
   */
  private pause(): void {
    this.state = "paused";
    this.player.pause(this);
    this.endStart();
  }

  private resume(): void {
    this.state = "playing";
    // After a pause during the check nothing is running yet, so the whole start is repeated.
    if (this.player.isRunning(this)) this.player.resume(this);
    else void this.start();
  }

  private async start(): Promise<void> {
    const start = new AbortController();
    this.starting = start;
    // Taken before the wait, so the previous widget falls silent at the press and not only after
    // the answer.
    this.player.take(this);
    const ready = await this.isReady(this.uri, start.signal);
    // Leaving here also protects `starting`, which may by now hold the controller of a newer
    // start.
    if (start.signal.aborted) return;
    this.starting = null;
    if (ready) {
      this.player.start(this, this.uri, this.onReport);
    } else {
      this.stop();
      this.onConverting();
    }
  }

  private endStart(): void {
    this.starting?.abort();
    this.starting = null;
  }

  private apply(report: AudioReport): void {
    if (report.failed) {
      this.stop();
      return;
    }
    this.position = report.position;
    if (this.total === 0) this.total = report.length;
    // Doesn't use `reset`, so the full bar and the last position stay visible until the next
    // start.
    if (report.ended) {
      this.state = "idle";
      this.progress = "100%";
      this.player.stop(this);
    } else if (report.length > 0) {
      // 3000 of 8000 gives "37.50%". While the length is 0 the share keeps its value, which avoids
      // a division by zero.
      this.progress = `${((report.position / report.length) * 100).toFixed(2)}%`;
    }
  }

  private reset(): void {
    // Otherwise a held report could bring back the old position after the reset.
    this.onReport.cancel();
    this.state = "idle";
    this.position = 0;
    this.progress = "0%";
  }
}
