import { openDeadline } from "../async/deadline";
import { isAbsoluteUrl } from "../text/url";
import { TransportFailure } from "./errors";

export type Method = "get" | "post";

export interface HttpRequest {
  /** Absolute, with its query. */
  url: string;
  method: Method;
  headers: Record<string, string>;
  body?: string;
  /** Milliseconds for the whole exchange; 0 waits for ever. */
  timeout: number;
  signal: AbortSignal;
  /** Sends no cookies. All other requests send them: the gateway knows its caller by a cookie. */
  anonymous?: boolean;
}

export interface HttpResponse {
  status: number;
  headers: Record<string, string>;
  /** The parsed body, or its text when it isn't JSON. */
  data: unknown;
}

/** One HTTP exchange. Anything but a complete answer with a good status is a `TransportFailure`. */
export async function sendHttp(request: HttpRequest): Promise<HttpResponse> {
  const { url, method, headers, body, timeout, signal, anonymous } = request;
  if (!isAbsoluteUrl(url)) throw new TransportFailure("notSent", "没有服务器地址");

  const deadline = openDeadline(timeout, signal);
  let response: HttpResponse | undefined;
  try {
    const answer = await fetch(url, {
      method: method.toUpperCase(),
      headers,
      credentials: anonymous ? "omit" : "include",
      signal: deadline.signal,
      ...(body === undefined ? {} : { body }),
    });
    response = { status: answer.status, headers: plainHeaders(answer.headers), data: undefined };
    response.data = parsed(await answer.text());
  } catch {
    if (deadline.reason === "cancelled") throw new TransportFailure("cancelled", "cancel request");
    if (deadline.reason === "timeout") {
      throw new TransportFailure("timeout", `timeout of ${timeout}ms exceeded`);
    }
    if (response) throw new TransportFailure("status", "请求意外中断：", response);
    throw new TransportFailure("noResponse", "Network Error");
  } finally {
    deadline.close();
  }
  if (response.status >= 200 && response.status < 300) return response;
  throw new TransportFailure(
    "status",
    `Request failed with status code ${response.status}`,
    response,
  );
}

function plainHeaders(headers: Headers): Record<string, string> {
  const plain: Record<string, string> = {};
  headers.forEach((value, name) => {
    plain[name] = value;
  });
  return plain;
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
