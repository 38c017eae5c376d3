import { type Envelope, jxFetch, type RequestOptions } from "@/core/http/jxFetch";
import type { Check } from "@/core/reading/answer";
import { requireSuccess } from "@/core/reading/success";
import { loginCount, storedSessionId } from "@/core/storage/login";

/**
 * For a call that creates or sends something and carries no idempotency key:
 * `post(path, body, ONCE)`. The client never repeats it by itself, because a server that answers
 * late may have acted already. Calls with a key, and reads, go without.
 */
export const ONCE: RequestOptions = { repeatTimes: 0 };

/** The url without the "?" and "&" at its end. */
export const normalizeUrl = (url: string): string => String(url).replace(/[?&]+$/, "");

/** Adds a query parameter, unless the value is empty or the url already names the parameter. */
export function appendQueryParam(url: string, key: string, value: unknown): string {
  if (!value) return url;
  const base = normalizeUrl(url);
  if (base.includes(`${key}=`)) return base;
  return `${base}${base.includes("?") ? "&" : "?"}${key}=${encodeURIComponent(String(value))}`;
}

/** Belongs to no login: its refusal says nothing about the present one. */
const EARLIER_LOGIN = -1;

/** The session that a call goes out under, by default the stored one, and the login it belongs to. */
export async function sessionOfCall(chosen?: string) {
  // Somebody else may log in while the stored login is read.
  const begun = loginCount();
  const stored = await storedSessionId();
  const isEarlier = !!chosen && !!stored && chosen !== stored;
  return { sessionId: chosen || stored, loginCount: isEarlier ? EARLIER_LOGIN : begun };
}

async function takeSession(fields: object, options?: RequestOptions) {
  const { sessionId: chosen, ...rest } = fields as { sessionId?: string };
  const { sessionId, ...login } = await sessionOfCall(chosen);
  return { sessionId, rest, options: { ...options, ...login } };
}

/**
 * Posts to a path of the work-phone server. The session travels in the query: the one that the
 * body names in `sessionId`, else that of the stored login.
 */
export async function post<Data = unknown>(
  path: string,
  body: object = {},
  options?: RequestOptions,
): Promise<Envelope<Data>> {
  const call = await takeSession(body, options);
  const url = appendQueryParam(path, "sessionId", call.sessionId);
  return jxFetch.post(url, call.rest, call.options);
}

export async function get<Data = unknown>(
  path: string,
  parameters: object = {},
  options?: RequestOptions,
): Promise<Envelope<Data>> {
  const { sessionId, rest, ...call } = await takeSession(parameters, options);
  return jxFetch.get(path, sessionId ? { ...rest, sessionId } : rest, call.options);
}

/** The call of one path whose answer is passed on as it comes. */
export const endpoint =
  (path: string, options?: RequestOptions) =>
  <Data = unknown>(fields: object = {}) =>
    post<Data>(`/api/workphone/${path}`, fields, options);

/**
 * Reads an answer's data and keeps the rest: `post(path).then(withData(asPage({ … })))`. A refusal
 * with a positive code fails, and so does the login page of a market's Wi-Fi.
 */
export const withData =
  <Data>(read: Check<Data>) =>
  (answer: Envelope): Envelope<Data> & { data: Data } => {
    const checked = requireSuccess(answer);
    return { ...checked, code: 0, data: read(checked.data) };
  };

/** The end of a write. */
export const accepted = <Data>(answer: Envelope<Data>): Envelope<Data> =>
  requireSuccess(answer, "服务器返回异常，请稍后重试");

/** Calls the gateway; `apiKey` names the method. The server knows the caller by its cookie. */
export async function startRequest<Data = unknown>(
  fields: object,
  options?: RequestOptions,
): Promise<Envelope<Data>> {
  return jxFetch.post("api.do", { ...fields }, options);
}
