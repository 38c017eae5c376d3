/*
 * Turns each query call into a POST and its envelope into checked data or a `QuillonQueryError`.
 * The calls in `queryApi` differ in their endpoint, body and check, and share `post` for the rest.
 * There the identity is tested before sending and again after the answer, then the envelope is
 * judged, and last the data are parsed. Refusals that carry an envelope take the same path as
 * ordinary answers.
 */
import { isRefusal } from "@/core/http/errors";
import { jxFetch } from "@/core/http/jxFetch";
import { refusedByCode } from "@/core/log/failure";
import { type Check, isRecord, parse } from "@/core/reading/answer";
import { guardQueryBody } from "@/session/businessError";
import { isWebAddress, type QueryIdentity } from "./identity";
import {
  checkContext,
  checkReadAnswer,
  checkResult,
  errorCodeIn,
  nonempty,
  type QueryOperation,
  type QueryResult,
  QuillonQueryError,
  type ReadAnswer,
  type ReportCommand,
} from "./protocol";

type Endpoint = "context" | "ask" | "operation" | "status" | "resource";
export type Caller = Pick<QueryIdentity, "sessionId" | "phoneSn" | "baseURL">;

export interface CallOptions {
  /** Whether the identity that the call was made for is still the current one. */
  isCurrent: () => boolean;
  /**
   * Receives the function that cancels the request, passed on as the `cancelHandle` of the fetch.
   */
  onCancel?: (cancel: () => void) => void;
}

export function queryURL({ sessionId, phoneSn, baseURL }: Caller, endpoint: Endpoint): string {
  // Checked before an address exists, so a call without a usable identity fails before anything is
  // sent.
  if (!nonempty(sessionId, 4096) || !nonempty(phoneSn, 128)) {
    throw new QuillonQueryError("IDENTITY_UNAVAILABLE", "工作机会话暂不可用，请重新进入");
  }
  if (!isWebAddress(baseURL)) throw new QuillonQueryError("CONFIG_UNAVAILABLE");
  const path = `${baseURL.replace(/\/$/, "")}/api/workphone/quillon-query/${endpoint}`;
  return `${path}?sessionId=${encodeURIComponent(sessionId)}`;
}

export const queryHeaders = ({ phoneSn }: Caller) => ({
  "X-Phone-Sn": phoneSn,
  "Content-Type": "application/json",
});

/** A refusal is an answer too: its envelope names the reason. */
function envelopeOfRefusal(error: unknown): unknown {
  // Failures without an envelope, such as a lost connection, are thrown on unchanged.
  if (isRefusal(error) && error.extErrorInfo) return error.extErrorInfo;
  throw error;
}

/** Never retried: only a status check may find out what became of a request. */
async function post<T>(
  caller: Caller,
  endpoint: Endpoint,
  body: object,
  check: Check<T>,
  { isCurrent, onCancel }: CallOptions,
): Promise<T> {
  // Used twice, because the login can change while the request is under way.
  const requireCurrent = () => {
    if (!isCurrent()) throw new QuillonQueryError("IDENTITY_CHANGED", "会话已变化，请重新进入");
  };
  requireCurrent();
  const answer = await jxFetch
    .postFullUrl<unknown>(queryURL(caller, endpoint), guardQueryBody(body, isCurrent), {
      timeout: 20_000,
      repeatTimes: 0,
      httpHeader: queryHeaders(caller),
      cancelHandle: onCancel,
    })
    .catch(envelopeOfRefusal);
  // Comes before the envelope is read, so an answer for the former identity is reported as a
  // changed session, whatever it says.
  requireCurrent();

  // An answer that is no record gets an undefined code and so fails the test for 0 below.
  const { code, data } = isRecord(answer) ? answer : { code: undefined, data: undefined };
  if (code !== 0 || !isRecord(data)) {
    // The reason inside the data is preferred to the one on the envelope, which may be more
    // general.
    const reason = errorCodeIn(data) ?? errorCodeIn(answer) ?? "SOURCE_UNAVAILABLE";
    throw refusedByCode(code, new QuillonQueryError(reason));
  }
  const invalid = () => new QuillonQueryError("INVALID_RESPONSE", "返回内容暂不可用，请稍后再核实");
  return parse(check, data, invalid);
}

interface Question {
  contextRef: string;
  requestId: string;
  text: string;
  conversationRef?: string;
}

interface OperationBody<Operation> {
  contextRef: string;
  requestId: string;
  operation: Operation;
  resourceRef?: string;
  parameters?: object;
}

/**
 * Distributes over a union, so an operation that may be a command or a read gives either answer
 * type.
 */
type AnswerTo<Operation> = Operation extends ReportCommand ? QueryResult : ReadAnswer;

export const queryApi = {
  queryContext: (caller: Caller, options: CallOptions) =>
    post(caller, "context", {}, checkContext, options),

  queryAsk(caller: Caller, question: Question, options: CallOptions) {
    const { contextRef, requestId, text, conversationRef = "default" } = question;
    // Built field by field, so that extra properties of the argument are not sent.
    const body = { contextRef, requestId, text, conversationRef };
    return post(caller, "ask", body, checkResult, options);
  },

  queryOperation<Operation extends QueryOperation>(
    caller: Caller,
    body: OperationBody<Operation>,
    options: CallOptions,
  ) {
    // Has to name the same operations as `ReportCommand`. The cast below hides a mismatch from the
    // type checker, and a command would then be checked as a read.
    const isCommand = body.operation === "report.query" || body.operation === "report.export";
    const check = (isCommand ? checkResult : checkReadAnswer) as Check<AnswerTo<Operation>>;
    return post(caller, "operation", body, check, options);
  },

  /** Until the server's own handle is known, a request is named by its body exactly as stored. */
  queryStatus: (
    caller: Caller,
    stored: object,
    requestRef: string | undefined,
    options: CallOptions,
  ) => post(caller, "status", requestRef ? { requestRef } : stored, checkResult, options),
};

export type QueryApi = typeof queryApi;
