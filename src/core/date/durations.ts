// How long a recording or a call took. Uses no date library, so code that runs at start-up may
// import it.

import { twoDigits } from "../numbers/twoDigits";

/** Whole seconds; 0 unless the value is positive. */
const wholeSeconds = (value: number, perSecond: number) =>
  value > 0 ? Math.floor(value / perSecond) : 0;

function parts(seconds: number): [number, number, number] {
  return [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60), seconds % 60];
}

function inWords(seconds: number): string {
  const [h, m, s] = parts(seconds);
  const hours = h > 0 ? `${h}小时` : "";
  const minutes = m > 0 || (h > 0 && s > 0) ? `${m}分` : "";
  return hours + minutes + (s > 0 || !(hours || minutes) ? `${s}秒` : "");
}

export const durationUtils = {
  /** As "01:02:05", "02:05", or in words; empty unless the value is positive. */
  secondsToMS(value: number, style = "digital", unit: "ss" | "ms" = "ss"): string {
    if (!(value > 0)) return "";
    const seconds = wholeSeconds(value, unit === "ms" ? 1000 : 1);
    if (style === "text") return inWords(seconds);
    if (style !== "digital") return "";
    const [h, m, s] = parts(seconds);
    return (h > 0 ? [h, m, s] : [m, s]).map(twoDigits).join(":");
  },

  /** As "0:01:05", but 0 as "00:00:00". */
  millisecondsToHMS(value: number): string {
    if (!(value > 0)) return "00:00:00";
    const [h, m, s] = parts(wholeSeconds(value, 1000));
    return `${h}:${twoDigits(m)}:${twoDigits(s)}`;
  },

  /** Whole minutes and seconds: 70 minutes are "70:00". */
  millisecondsToMS(value: number): string {
    const seconds = wholeSeconds(value, 1000);
    return `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`;
  },
};
