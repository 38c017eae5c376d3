import { Log2File } from "./recorder";
import { sanitizeLogText } from "./redact";

/** Notes a failure that nobody is told about, because the work goes on without it. */
export function logFailure(what: string, error: unknown): void {
  const message = error instanceof Error ? `${error.name} ${error.message}` : String(error);
  Log2File(`${what}: ${sanitizeLogText(message)}`);
}
