/**
 * Reports the browser's uncaught errors as fatal and its unhandled promise rejections as not
 * fatal.
 */
type Report = (error: unknown, fatal: boolean) => void;

export function onUncaughtError(report: Report): void {
  globalThis.addEventListener("error", (event) => report(event.error, true));
  globalThis.addEventListener("unhandledrejection", (event) => report(event.reason, false));
}
