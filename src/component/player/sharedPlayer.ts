import { playAudio } from "@/core/platform/audio";
import type { AudioReport, RunningAudio } from "@/core/platform/types";

/** Who plays something on the shared player. */
export interface PlayerHolder {
  /** Somebody else plays now. */
  onTakenOver(): void;
}

/**
 * The one player of the app: there is never more than one voice. Who asked last holds it, and only
 * the holder can pause or stop it, so a row that leaves the list can't silence another one.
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

  /** Whether something of this holder can go on: it plays, or it was paused. */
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
