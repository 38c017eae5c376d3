import { Log2File } from "./recorder";
import { sanitizeLogText } from "./redact";

/** Logs a failure whose details the user isn't shown. */
export function logFailure(what: string, error: unknown): void {
  const message = error instanceof Error ? `${error.name} ${error.message}` : String(error);
  Log2File(`${what}: ${sanitizeLogText(message)}`);
}

/** Logs what the user reads, and may quote later. Names are left out only within 「」 and []. */
export function logShown(text: string): void {
  Log2File(`shown: ${sanitizeLogText(String(text)).replace(/(?<=[「[])[^」\]]+/g, "***")}`);
}

/**
 * Logs why the app refuses an answer. `place` names the wrong field or the code, never a value.
 * Returns what the caller uses instead: `throw refused("data.total", new Error("…"))`.
 */
export function refused<Result>(place: string, instead: Result): Result {
  Log2File(`answer refused at "${place}"`);
  return instead;
}

/** Logs that an answer is refused for its code or, if that is 0 or absent, for its lack of data. */
export const refusedByCode = <Result>(code: unknown, instead: Result): Result =>
  refused(code ? `code ${code}` : "data", instead);
