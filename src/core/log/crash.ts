import type { Envelope, NetworkLogInfo } from "../http/jxFetch";
import type { CrashEvent, CrashReporter } from "../platform/types";
import { IS_INTERNAL_VERSION } from "../settings/config";
import { settings } from "../settings/settings";
import { logRecorder } from "./recorder";
import { sanitizeLogText, sanitizeLogValue } from "./redact";

/** Everyday failures of a bad network; a sample of them is enough. */
const COMMON_FAILURES = [
  "timeout",
  "Network Error",
  "会话已失效",
  "网络未连接",
  "不给力",
  "缺少sessionId参数",
];
const SAMPLED = 0.05;
const BREADCRUMBS = 30;
const TRACES_SAMPLED = 0.03;

let reporter: Promise<CrashReporter> | undefined;

const load = (): Promise<CrashReporter> =>
  import("../platform/crashReporter").then((file) => file.crashReporter);

/** Sends crash reports once `initCrashReporter` has run; until then failures reach only the log. */
export const crashReporter = {
  report(error: unknown, event: CrashEvent = {}): void {
    reporter?.then((loaded) => loaded.report(error, event)).catch(() => {});
  },
};

/** Starts crash reporting; from now on every entry of the log is a breadcrumb of the next report. */
export function initCrashReporter(loadReporter = load): void {
  if (reporter || !settings.crashReportUrl) return;
  reporter = loadReporter().then((loaded) => {
    loaded.start({
      url: settings.crashReportUrl,
      environment: IS_INTERNAL_VERSION ? "test" : "prod",
      tracesSampleRate: TRACES_SAMPLED,
      maxBreadcrumbs: BREADCRUMBS,
      redactText: sanitizeLogText,
      redactValue: sanitizeLogValue,
    });
    return loaded;
  });
  reporter.catch(() => {});
  logRecorder.setLogInterceptor((message) => {
    reporter
      ?.then((loaded) => loaded.addBreadcrumb({ category: "jxlog", message, level: "info" }))
      .catch(() => {});
  });
}

/** Says whether a failed exchange is worth a crash report. */
export function crashUploadInterceptor(
  info: NetworkLogInfo,
  error?: Error,
  draw: () => number = Math.random,
): boolean {
  const skipped = settings.crashReportSkippedCodes[String(info.requestData?.apiKey)];
  if (skipped) return !skipped.includes(Number((info.responseData as Envelope | undefined)?.code));
  const message = String((error ?? (info.error as Error | undefined))?.message ?? "");
  if (COMMON_FAILURES.some((text) => message.includes(text))) return draw() < SAMPLED;
  return true;
}

/** Reports a failed exchange, grouped by the call that failed. Takes the redacted record. */
export function reportFailedExchange(redacted: NetworkLogInfo, code: number): void {
  const { requestData, responseData, status } = redacted;
  const key = String(requestData?.apiKey || redacted.url);
  const failure = redacted.error as Error | undefined;
  const tags: Record<string, string> = { type: "api-error", "api-key": key };
  if (status) tags["api-code"] = String(status);
  let message: string;
  if (failure) {
    tags["api-error-type"] = "http";
    message = failure.message || "HTTP request failed";
  } else {
    tags["api-error-type"] = "business";
    tags["api-custom-code"] = String(code);
    message = (responseData as Envelope | undefined)?.msg || "Business request failed";
  }
  crashReporter.report(new Error(message), { tags, fingerprint: [key] });
}
