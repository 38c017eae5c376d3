import type { NetworkLogInfo } from "../../core/http/jxFetch";
import { crashUploadInterceptor, reportFailedExchange } from "../../core/log/crash";
import { formateRequestString, Log2File, LogTypeEnum, logRecorder } from "../../core/log/recorder";
import { sanitizeLogValue, sanitizeNetworkLogInfo } from "../../core/log/redact";

/** Longer answers of successful calls aren't worth their place in the log. */
const LOGGED_ANSWER_LENGTH = 256;

/** Logs every exchange, redacted, and reports the failed ones; never fails itself. */
export function logInterceptor(info: NetworkLogInfo): void {
  try {
    const redacted = sanitizeNetworkLogInfo(info);
    const code = (info.responseData as { code?: number } | undefined)?.code ?? 0;
    const failed = Boolean(info.error) || code < 0;
    logRecorder.log(LogTypeEnum.NetworkLog, JSON.stringify(record(redacted, code)));
    if (failed && crashUploadInterceptor(info)) reportFailedExchange(redacted, code);
    writeReadable(redacted, failed);
  } catch (error) {
    logRecorder.log(LogTypeEnum.CrashLog, String((error as Error)?.message));
  }
}

function record(redacted: NetworkLogInfo, code: number): object {
  const { responseData, extraData: _extraData, ...rest } = redacted;
  const length = JSON.stringify(responseData)?.length ?? 0;
  return code < 0 || length < LOGGED_ANSWER_LENGTH ? { ...rest, responseData } : rest;
}

function writeReadable(redacted: NetworkLogInfo, failed: boolean): void {
  const status = redacted.status || "未响应";
  Log2File(`start${"-".repeat(30)}`);
  Log2File(`请求反馈 ${failed ? "x" : "√"} (${status}) ${redacted.time}ms`);
  Log2File(formateRequestString(redacted));
  Log2File("响应对象:");
  Log2File(redacted.error ? sanitizeLogValue(redacted.error) : redacted.responseData);
  Log2File(`end${"-".repeat(32)}\n\n`);
}
