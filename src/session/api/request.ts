import { type Envelope, jxFetch, type RequestOptions } from "@/core/http/jxFetch";
import type { Check } from "@/core/reading/answer";
import { requireSuccess } from "@/core/reading/success";
import { loginCount, storedSessionId } from "@/core/storage/login";

/** The url without the "?" and "&" at its end. */
export const normalizeUrl = (url: string): string => String(url).replace(/[?&]+$/, "");

/** Adds a query parameter, unless the value is empty or the url already names the parameter. */
export function appendQueryParam(url: string, key: string, value: unknown): string {
  if (!value) return url;
  const base = normalizeUrl(url);
  if (base.includes(`${key}=`)) return base;
  return `${base}${base.includes("?") ? "&" : "?"}${key}=${encodeURIComponent(String(value))}`;
}

/** Matches no login: the refusal of such a call says nothing about the current one. */
const EARLIER_LOGIN = -1;

/** The session that a call goes out under, by default the stored one, and the login it belongs to. */
export async function sessionOfCall(chosen?: string) {
  // Somebody else may log in while the stored login is read.
  const begun = loginCount();
  const stored = await storedSessionId();
  const isEarlier = !!chosen && !!stored && chosen !== stored;
  return { sessionId: chosen || stored, loginCount: isEarlier ? EARLIER_LOGIN : begun };
}

async function takeSession(fields: object) {
  const { sessionId: chosen, ...rest } = fields as { sessionId?: string };
  const { sessionId, ...login } = await sessionOfCall(chosen);
  return { sessionId, rest, login };
}

type Post = <Data>(url: string, body: object, options?: RequestOptions) => Promise<Envelope<Data>>;

const ONCE: RequestOptions = { repeatTimes: 0 };

/**
 * A call that isn't answered may have taken effect, so what it does decides whether the client may
 * retry it. Every post therefore has to say which kind it is.
 */
const kindsOf = (post: Post) => ({
  /** Idempotent, so it is retried. */
  readFrom: <Data = unknown>(url: string, body: object = {}) => post<Data>(url, body),
  /** Creates, changes or sends something, so it is never retried. */
  writeOnce: <Data = unknown>(url: string, body: object = {}) => post<Data>(url, body, ONCE),
  /**
   * Takes effect once for each value of `field`, by which the server recognises a retry. A body
   * without that field is never retried.
   */
  writeWithKey:
    (field: string) =>
    <Data = unknown>(url: string, body: object = {}) =>
      post<Data>(url, body, (body as Record<string, unknown>)[field] ? undefined : ONCE),
});

/** A post of one of these kinds. */
export type Send = ReturnType<typeof kindsOf>["readFrom"];

/**
 * Posts to a path of the work-phone server. The session travels in the query: the one that the
 * body names in `sessionId`, else that of the stored login.
 */
export const { readFrom, writeOnce, writeWithKey } = kindsOf(async (path, body, options) => {
  const { sessionId, rest, login } = await takeSession(body);
  const url = appendQueryParam(path, "sessionId", sessionId);
  return jxFetch.post(url, rest, { ...options, ...login });
});

/**
 * Posts of the same three kinds without a session in the query: before the login, and to the
 * gateway, which knows its caller by a cookie.
 */
export const withoutSession = kindsOf(jxFetch.post);

export async function get<Data = unknown>(
  path: string,
  parameters: object = {},
): Promise<Envelope<Data>> {
  const { sessionId, rest, login } = await takeSession(parameters);
  return jxFetch.get(path, sessionId ? { ...rest, sessionId } : rest, login);
}

/** Binds a kind of post to one path; the answer is passed on as it comes. */
export const endpoint =
  (send: Send, path: string) =>
  <Data = unknown>(fields?: object) =>
    send<Data>(`/api/workphone/${path}`, fields);

/** Calls the gateway through one of `withoutSession`; `apiKey` names the method. */
export const startRequest = <Data = unknown>(send: Send, fields: object) =>
  send<Data>("api.do", { ...fields });

/**
 * Reads an answer's data and keeps the rest: `readFrom(path).then(withData(asPage({ … })))`. Throws
 * for a refusal with a positive code, and for the login page of a market's Wi-Fi.
 */
export const withData =
  <Data>(read: Check<Data>) =>
  (answer: Envelope): Envelope<Data> & { data: Data } => {
    const checked = requireSuccess(answer);
    return { ...checked, code: 0, data: read(checked.data) };
  };

/** Throws if the write was refused. */
export const accepted = <Data>(answer: Envelope<Data>): Envelope<Data> =>
  requireSuccess(answer, "服务器返回异常，请稍后重试");
