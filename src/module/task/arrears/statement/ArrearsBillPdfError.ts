/*
 * Defines the one error type for a failed statement export and builds it from a server refusal.
 * `reason` tells at which stage it failed, while the optional details keep what the server said,
 * for callers that must react to it.
 */
import { asRecord, finiteNumber, maybe, trimmedText } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";
import { BUSINESS_ERROR_CODE } from "@/session/businessError";

export const EXPORT_FAILED = "对账单导出失败，请稍后重试";

type Reason = "missing_param" | "session_invalid" | "download_failed" | "backend_reject";

interface Details {
  /** Of the HTTP answer. */
  status?: number | undefined;
  /**
   * From the answer's envelope, not the HTTP status.
   */
  code?: number | undefined;
  errorCode?: string | undefined;
}

export class ArrearsBillPdfError extends Error {
  override name = "ArrearsBillPdfError";
  readonly status: number | undefined;
  readonly code: number | undefined;
  readonly errorCode: string | undefined;

  constructor(
    readonly reason: Reason,
    message: string,
    details: Details = {},
  ) {
    super(message);
    this.status = details.status;
    this.code = details.code;
    this.errorCode = details.errorCode;
  }
}

const readRefusal = asRecord({
  code: maybe(finiteNumber),
  msg: maybe(trimmedText),
  errorCode: maybe(trimmedText),
});

/** The server refuses with its usual envelope in the place of the file. */
export function parseArrearsBillPdfErrorPayload(payload: string, status: number) {
  // A missing or blank `msg` falls back to the general text, so the error has words to show.
  const { code, msg = EXPORT_FAILED, errorCode } = readRefusal(parseJson(payload));
  return new ArrearsBillPdfError("backend_reject", msg, { status, code, errorCode });
}

/**
 * A refusal by the server has the reason "backend_reject" even when the session is the cause, so
 * its error code must be checked too.
 */
export const isArrearsBillBusinessSessionInvalid = (error: ArrearsBillPdfError): boolean =>
  error.reason === "session_invalid" ||
  error.errorCode === BUSINESS_ERROR_CODE.BUSINESS_SESSION_INVALID;
