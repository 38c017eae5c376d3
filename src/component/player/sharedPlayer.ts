import { playAudio } from "@/core/platform/audio";
import type { AudioReport, RunningAudio } from "@/core/platform/types";

/** Who plays something on the shared player. */
export interface PlayerHolder {
  /** Called when another holder takes the player. */
  onTakenOver(): void;
}

/**
 * The app's only player, so that only one recording plays at a time. The last to take it holds it,
 * and only the holder can pause or stop it, so a row that leaves the list can't silence another.
 */
export class SharedPlayer {
  private holder: PlayerHolder | null = null;
  private running: RunningAudio | null = null;

  constructor(private readonly play: typeof playAudio = playAudio) {}

  take(holder: PlayerHolder): void {
    const previous = this.holder;
    this.silence();
    this.holder = holder;
    if (previous !== holder) previous?.onTakenOver();
  }

  start(holder: PlayerHolder, uri: string, onReport: (report: AudioReport) => void): void {
    if (holder !== this.holder) return;
    this.silence();
    this.running = this.play(uri, onReport);
  }

  pause(holder: PlayerHolder): void {
    if (holder === this.holder) this.running?.pause();
  }

  resume(holder: PlayerHolder): void {
    if (holder === this.holder) this.running?.resume();
  }

  /** Whether this holder has a recording to resume: one that plays or was paused. */
  isRunning(holder: PlayerHolder): boolean {
    return holder === this.holder && this.running !== null;
  }

  stop(holder: PlayerHolder): void {
    if (holder !== this.holder) return;
    this.silence();
    this.holder = null;
  }

  private silence(): void {
    this.running?.stop();
    this.running = null;
  }
}

export const sharedPlayer = new SharedPlayer();
