const twoDigits = (value: number) => String(value).padStart(2, "0");

/** "mm:ss" of a length in milliseconds. */
export function minutesAndSeconds(milliseconds: number): string {
  const seconds = Math.floor(milliseconds / 1000);
  return `${twoDigits(Math.floor((seconds % 3600) / 60))}:${twoDigits(seconds % 60)}`;
}

/** The seconds that a voice message names: never none. */
export const wholeSeconds = (milliseconds: number): number =>
  Math.max(1, Math.round(milliseconds / 1000));
