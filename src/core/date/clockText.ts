import { durationUtils } from "./durations";

/** As "01:05". */
export const secondsToMMSS = (seconds: number): string =>
  durationUtils.millisecondsToMS(seconds * 1000);
