import { type AudioPlayer, createAudioPlayer } from "expo-audio";
import type { AudioReport, RunningAudio } from "./types";

const REPORT_MS = 100;

/** Plays a recording from its start. */
export function playAudio(uri: string, onReport: (report: AudioReport) => void): RunningAudio {
  const player = createAudioPlayer({ uri }, { updateInterval: REPORT_MS });
  player.addListener("playbackStatusUpdate", (status) =>
    onReport({
      position: status.currentTime * 1000,
      length: status.duration * 1000,
      ended: status.didJustFinish,
      failed: Boolean(status.error),
    }),
  );
  player.play();
  return {
    pause: () => player.pause(),
    resume: () => player.play(),
    stop() {
      player.pause();
      free(player);
    },
  };
}

/** On Android `remove` only takes the player off the library's list; `release` frees it. */
function free(player: AudioPlayer): void {
  player.removeAllListeners("playbackStatusUpdate");
  player.remove();
  player.release();
}

/** Seconds that a recording lasts; fails when it can't be read. */
export async function audioSeconds(uri: string): Promise<number> {
  const player = createAudioPlayer({ uri });
  try {
    return await new Promise((resolve, reject) => {
      player.addListener("playbackStatusUpdate", ({ duration, error }) => {
        if (error) reject(new Error(error));
        else if (duration > 0) resolve(duration);
      });
    });
  } finally {
    free(player);
  }
}
