import { type JxError, jxFetch } from "@/core/http/jxFetch";
import { envConfig } from "@/core/settings/config";
import { logInterceptor } from "./logHook";
import { resultInterceptor } from "./resultHook";

export function initJxFetch(): void {
  jxFetch.init();
  jxFetch.setRequestConfig({
    baseURL: envConfig.entranceServerUrl,
    timeout: 30_000,
    commonParams: {},
    httpHeader: { "Content-Type": "application/json" },
    resultInterceptor,
    logInterceptor,
    resultErrorInterceptor: takeServerMessage,
  });
}

/** An HTTP failure shows the server's own message, if there is one, instead of the general one. */
function takeServerMessage(error: JxError, failure: unknown): JxError {
  const message = (failure as { response?: { data?: { msg?: unknown } } })?.response?.data?.msg;
  if (typeof message === "string" && message) error.message = message;
  return error;
}
