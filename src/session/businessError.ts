import { fieldsOf } from "@/core/reading/answer";

/** Stable codes that the server sends in the `errorCode` of a failing answer. */
export const BUSINESS_ERROR_CODE = {
  WORKPHONE_SESSION_INVALID: "WORKPHONE_SESSION_INVALID",
  BUSINESS_SESSION_INVALID: "BUSINESS_SESSION_INVALID",
  BUSINESS_UPSTREAM_UNAVAILABLE: "BUSINESS_UPSTREAM_UNAVAILABLE",
  BUSINESS_CAPABILITY_UNSUPPORTED: "BUSINESS_CAPABILITY_UNSUPPORTED",
} as const;

/** What a failed call means for the login as a whole. */
export const BUSINESS_ERROR_DECISION = {
  WORKPHONE_SESSION_INVALID: "WORKPHONE_SESSION_INVALID",
  BUSINESS_SESSION_INVALID: "BUSINESS_SESSION_INVALID",
  UPSTREAM_UNAVAILABLE: "UPSTREAM_UNAVAILABLE",
  CAPABILITY_UNSUPPORTED: "CAPABILITY_UNSUPPORTED",
  DEVICE_INVALID: "DEVICE_INVALID",
  /** A stable code that concerns only the page, not the login. */
  STABLE_PAGE_ERROR: "STABLE_PAGE_ERROR",
  PAGE_ERROR: "PAGE_ERROR",
} as const;

export type BusinessErrorDecision = keyof typeof BUSINESS_ERROR_DECISION;

const BY_STABLE_CODE = new Map<string, BusinessErrorDecision>([
  [BUSINESS_ERROR_CODE.WORKPHONE_SESSION_INVALID, "WORKPHONE_SESSION_INVALID"],
  [BUSINESS_ERROR_CODE.BUSINESS_SESSION_INVALID, "BUSINESS_SESSION_INVALID"],
  [BUSINESS_ERROR_CODE.BUSINESS_UPSTREAM_UNAVAILABLE, "UPSTREAM_UNAVAILABLE"],
  [BUSINESS_ERROR_CODE.BUSINESS_CAPABILITY_UNSUPPORTED, "CAPABILITY_UNSUPPORTED"],
]);

/** Codes of servers that don't send stable codes yet. */
const BY_LEGACY_CODE = new Map<unknown, BusinessErrorDecision>([
  [-9, "WORKPHONE_SESSION_INVALID"],
  [-401, "WORKPHONE_SESSION_INVALID"],
  [-402, "WORKPHONE_SESSION_INVALID"],
  [-403, "DEVICE_INVALID"],
  [-404, "DEVICE_INVALID"],
]);

/** The server's stable code: from the envelope, else the HTTP answer's body, else the error. */
export function getStableBusinessErrorCode(error: unknown): string | undefined {
  const { extErrorInfo, response, errorCode } = fieldsOf(error);
  const candidates = [
    fieldsOf(extErrorInfo).errorCode,
    fieldsOf(fieldsOf(response).data).errorCode,
    errorCode,
  ];
  const texts = candidates.map((code) => (typeof code === "string" ? code.trim() : ""));
  return texts.find((text) => text !== "");
}

export function getBusinessErrorDecision(error: unknown): BusinessErrorDecision {
  const stableCode = getStableBusinessErrorCode(error);
  if (stableCode !== undefined) return BY_STABLE_CODE.get(stableCode) ?? "STABLE_PAGE_ERROR";
  const { errorCode, code, extErrorInfo } = fieldsOf(error);
  const candidates = [errorCode, code, fieldsOf(extErrorInfo).code];
  const legacyCode = candidates.find((candidate) => typeof candidate === "number");
  return BY_LEGACY_CODE.get(legacyCode) ?? "PAGE_ERROR";
}

export const isBusinessCapabilityUnsupported = (error: unknown): boolean =>
  getBusinessErrorDecision(error) === "CAPABILITY_UNSUPPORTED";

export const isBusinessUpstreamUnavailable = (error: unknown): boolean =>
  getBusinessErrorDecision(error) === "UPSTREAM_UNAVAILABLE";

/** A symbol survives every copy of the request body, yet never reaches its JSON text. */
const QUERY_IS_CURRENT = Symbol("queryIsCurrent");

/** Marks the body of a data query, so that its failure can be dropped once the user has changed. */
export function guardQueryBody<B extends object>(body: B, isCurrent: () => boolean): B {
  return { ...body, [QUERY_IS_CURRENT]: isCurrent };
}

/** Whether this is the failure of a data query whose user is no longer the current one. */
export function isStaleQueryError(error: unknown): boolean {
  const params = fieldsOf(fieldsOf(error).requestParams) as { [QUERY_IS_CURRENT]?: unknown };
  const isCurrent = params[QUERY_IS_CURRENT];
  return typeof isCurrent === "function" && !isCurrent();
}
