import { sanitizeLogText } from "./redact";

/** Writes a failure to Android's own log, which also works on a phone without `LogRecorder`. */
export function logcat(what: string, details: unknown): void {
  console.warn(`${what}: ${sanitizeLogText(String(details))}`);
}
