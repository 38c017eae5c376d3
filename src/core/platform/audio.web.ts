/*
 * Plays recordings through the browser's `Audio` element and tells `workPhone` of each start,
 * pause, resume and stop. The element's events become reports in milliseconds, whereas
 * `audioSeconds` answers in seconds.
 */
import { fetchAddress } from "./fetchAddress";
import type { AudioReport, RunningAudio } from "./types";
import { workPhone } from "./workPhone.web";

export function playAudio(uri: string, onReport: (report: AudioReport) => void): RunningAudio {
  const element = new Audio(fetchAddress(uri));
  // The duration is NaN until the metadata has loaded, and infinite for an endless stream; both
  // are reported as 0. 1.5 seconds become 1500.
  const seconds = (value: number) => (Number.isFinite(value) ? value * 1000 : 0);
  const report = (change: Partial<AudioReport> = {}) =>
    onReport({
      position: seconds(element.currentTime),
      length: seconds(element.duration),
      ended: false,
      failed: false,
      ...change,
    });
  element.ontimeupdate = () => report();
  element.onended = () => report({ ended: true });
  element.onerror = () => report({ failed: true });

  const call = (method: string) => void workPhone.call("Audio", method, [uri]);
  // `play()` rejects when a pause interrupts it, which isn't an error here.
  const play = () => void element.play().catch(() => {});
  call("start");
  play();
  return {
    pause() {
      call("pause");
      element.pause();
    },
    resume() {
      call("resume");
      play();
    },
    stop() {
      call("stop");
      // The handlers go before the source does, so that no report, such as a failure, follows a
      // stop.
      element.ontimeupdate = element.onended = element.onerror = null;
      element.pause();
      element.removeAttribute("src");
    },
  };
}

export function audioSeconds(uri: string): Promise<number> {
  const element = new Audio();
  return new Promise((resolve, reject) => {
    element.onloadedmetadata = () => resolve(element.duration);
    element.onerror = () => reject(new Error("not a recording"));
    // Set last, so that both handlers are in place when loading starts.
    element.src = fetchAddress(uri);
  });
}
