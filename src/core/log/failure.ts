import { Log2File } from "./recorder";
import { sanitizeLogText } from "./redact";

/** Logs a failure whose details the user isn't shown. */
export function logFailure(what: string, error: unknown): void {
  const message = error instanceof Error ? `${error.name} ${error.message}` : String(error);
  Log2File(`${what}: ${sanitizeLogText(message)}`);
}
