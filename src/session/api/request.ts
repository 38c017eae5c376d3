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

async function takeSession(fields: object) {
  const { sessionId: chosen, ...rest } = fields as { sessionId?: string };
  const { sessionId, ...login } = await sessionOfCall(chosen);
  return { sessionId, rest, login };
}

type Post = <Data>(url: string, body: object, options?: RequestOptions) => Promise<Envelope<Data>>;

const ONCE: RequestOptions = { repeatTimes: 0 };

/**
 * What a call does on the server says whether the client may repeat it by itself: one that isn't
 * answered may have acted already. So there is no way to post without saying it.
 */
const kindsOf = (post: Post) => ({
  /** Changes nothing that a second one would change again, and is repeated. */
  readFrom: <Data = unknown>(url: string, body: object = {}) => post<Data>(url, body),
  /** Creates, changes or sends something, and goes out once. */
  writeOnce: <Data = unknown>(url: string, body: object = {}) => post<Data>(url, body, ONCE),
  /**
   * Has one effect for each value of that field, by which the server knows a repeat. A body without
   * it goes out once.
   */
  writeWithKey:
    (field: string) =>
    <Data = unknown>(url: string, body: object = {}) =>
      post<Data>(url, body, (body as Record<string, unknown>)[field] ? undefined : ONCE),
});

/** One of them. */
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

/** The same for who has no session yet, and for the gateway, which knows its caller by a cookie. */
export const withoutSession = kindsOf(jxFetch.post);

export async function get<Data = unknown>(
  path: string,
  parameters: object = {},
): Promise<Envelope<Data>> {
  const { sessionId, rest, login } = await takeSession(parameters);
  return jxFetch.get(path, sessionId ? { ...rest, sessionId } : rest, login);
}

/** The call of one path whose answer is passed on as it comes. */
export const endpoint =
  (send: Send, path: string) =>
  <Data = unknown>(fields?: object) =>
    send<Data>(`/api/workphone/${path}`, fields);

/** Calls the gateway through one of `withoutSession`; `apiKey` names the method. */
export const startRequest = <Data = unknown>(send: Send, fields: object) =>
  send<Data>("api.do", { ...fields });

/**
 * Reads an answer's data and keeps the rest: `readFrom(path).then(withData(asPage({ … })))`. A refusal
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
