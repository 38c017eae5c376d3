import { logcat } from "../log/logcat";

type Report = (error: unknown, fatal: boolean) => void;

declare const ErrorUtils: {
  setGlobalHandler(handler: (error: unknown, fatal?: boolean) => void): void;
};

/** Receives every uncaught error, instead of the phone's own handler. */
export function onUncaughtError(report: Report): void {
  ErrorUtils.setGlobalHandler((error, fatal) => {
    logcat("Uncaught", (error as Error | null)?.stack ?? error);
    report(error, fatal === true);
  });
}
