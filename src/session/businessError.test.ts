import { expect, test } from "vitest";
import { getBusinessErrorDecision, guardQueryBody, isStaleQueryError } from "./businessError";

/** A business failure, as the HTTP client reports it. */
const refused = (envelope: { code: number; errorCode?: string }) => ({
  errorCode: envelope.code,
  extErrorInfo: envelope,
});

test.each([
  ["BUSINESS_SESSION_INVALID", refused({ code: -1, errorCode: " BUSINESS_SESSION_INVALID " })],
  ["CAPABILITY_UNSUPPORTED", refused({ code: -9, errorCode: "BUSINESS_CAPABILITY_UNSUPPORTED" })],
  [
    "UPSTREAM_UNAVAILABLE",
    {
      extErrorInfo: { errorCode: "" },
      response: { data: { errorCode: "BUSINESS_UPSTREAM_UNAVAILABLE" } },
    },
  ],
  ["STABLE_PAGE_ERROR", refused({ code: -9, errorCode: "TASK_VERSION_CONFLICT" })],
  ["STABLE_PAGE_ERROR", { errorCode: "-9" }],
  ["WORKPHONE_SESSION_INVALID", refused({ code: -1, errorCode: "WORKPHONE_SESSION_INVALID" })],
  ["WORKPHONE_SESSION_INVALID", refused({ code: -9 })],
  ["WORKPHONE_SESSION_INVALID", refused({ code: -401 })],
  ["WORKPHONE_SESSION_INVALID", { extErrorInfo: { code: -402 } }],
  ["DEVICE_INVALID", refused({ code: -403 })],
  ["DEVICE_INVALID", refused({ code: -404 })],
  ["PAGE_ERROR", refused({ code: -1 })],
  ["PAGE_ERROR", new Error("网络未连接")],
  ["PAGE_ERROR", undefined],
])("%s", (decision, error) => {
  expect(getBusinessErrorDecision(error)).toBe(decision);
});

test("a data query's failure is stale once the user has changed, and the mark isn't sent", () => {
  let isCurrent = true;
  const body = guardQueryBody({ question: "今天卖了多少" }, () => isCurrent);
  expect(JSON.stringify(body)).toBe('{"question":"今天卖了多少"}');

  const error = { requestParams: { common: 1, ...body } };
  expect(isStaleQueryError(error)).toBe(false);
  isCurrent = false;
  expect(isStaleQueryError(error)).toBe(true);
  expect(isStaleQueryError({ requestParams: {} })).toBe(false);
});
