import type { NetworkLogInfo } from "@/core/http/jxFetch";
import { crashUploadInterceptor, reportFailedExchange } from "@/core/log/crash";
import {
  formateRequestString,
  Log2File,
  LogTypeEnum,
  logRecorder,
  MAX_LINE_LENGTH,
} from "@/core/log/recorder";
import { sanitizeLogValue, sanitizeNetworkLogInfo } from "@/core/log/redact";

/** The JSON record leaves out longer answers of successful calls. */
const LOGGED_ANSWER_LENGTH = 256;

/** Logs every exchange, redacted, and reports the failed ones; never fails itself. */
export function logInterceptor(info: NetworkLogInfo): void {
  try {
    const { responseData, ...exchange } = info;
    const code = (responseData as { code?: number } | undefined)?.code ?? 0;
    const failed = Boolean(info.error) || code < 0;
    const redacted = {
      ...sanitizeNetworkLogInfo(exchange),
      responseData: sanitizeLogValue(responseData, code < 0 ? undefined : MAX_LINE_LENGTH),
    };
    // An answer can be long, so the length check and the readable log share one string.
    const answer = JSON.stringify(redacted.responseData) ?? "";
    const keepsAnswer = code < 0 || answer.length < LOGGED_ANSWER_LENGTH;
    logRecorder.log(LogTypeEnum.NetworkLog, JSON.stringify(record(redacted, keepsAnswer)));
    if (failed && crashUploadInterceptor(info)) reportFailedExchange(redacted, code);
    writeReadable(redacted, failed, answer);
  } catch (error) {
    logRecorder.log(LogTypeEnum.CrashLog, String((error as Error)?.message));
  }
}

function record(redacted: NetworkLogInfo, keepsAnswer: boolean): object {
  const { responseData, extraData: _extraData, ...rest } = redacted;
  return keepsAnswer ? { ...rest, responseData } : rest;
}

function writeReadable(redacted: NetworkLogInfo, failed: boolean, answer: string): void {
  const status = redacted.status || "未响应";
  Log2File(`start${"-".repeat(30)}`);
  Log2File(`请求反馈 ${failed ? "x" : "√"} (${status}) ${redacted.time}ms`);
  Log2File(formateRequestString(redacted));
  Log2File("响应对象:");
  const { error, responseData } = redacted;
  if (!failed) Log2File(typeof responseData === "object" ? answer : responseData);
  // A refusal with the server's stack trace is long, and begins with what went wrong.
  else Log2File((error ? JSON.stringify(error) : answer).slice(0, MAX_LINE_LENGTH - 1));
  Log2File(`end${"-".repeat(32)}\n\n`);
}
