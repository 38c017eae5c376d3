import { logFailure } from "../log/failure";
import { randomUUID } from "../platform/random";
import { joinUrl } from "../text/url";
import { defaultResultFilter, getJxError } from "./classify";
import type { Cancel, ClientSettings, Fields, Headers, RequestOptions } from "./clientSettings";
import { bodyText, queryText, withQuery } from "./encode";
import { TransportFailure } from "./errors";
import { type HttpResponse, type Method, sendHttp } from "./transport";

/** What all calls of the client share. */
export interface ClientState {
  readonly settings: ClientSettings;
  /** The current server: what relative addresses are joined to. */
  baseUrl: string;
  /** The headers that the transport adds to a POST. */
  defaultHeaders: Headers;
  /** The cancel operation of each running attempt by its cancel key. */
  readonly cancellations: Map<string, Cancel>;
}

export interface Call {
  url: string;
  params: Fields;
  method: Method;
  options: RequestOptions;
  loginCount: number;
  confirmationCount: number;
  /** Sends no cookies, since they would identify the user. */
  anonymous?: boolean;
}

export interface Attempt {
  readonly signal: AbortSignal;
  /** Removes the attempt from `cancellations`. */
  end(): void;
}

export function beginAttempt({ cancellations }: ClientState, options: RequestOptions): Attempt {
  const key = options.cancelKey ?? randomUUID();
  const controller = new AbortController();
  const cancel = () => controller.abort();
  cancellations.set(key, cancel);
  options.cancelHandle?.(cancel);
  return {
    signal: controller.signal,
    end: () => {
      if (cancellations.get(key) === cancel) cancellations.delete(key);
    },
  };
}

/** Sends a call once, logs the exchange and gives the filtered body, or fails with a `JxError`. */
export async function send(state: ClientState, call: Call, signal: AbortSignal): Promise<unknown> {
  const { settings } = state;
  const { url, params, method, options, anonymous = false } = call;
  const requestUrl = joinUrl(state.baseUrl, url);
  const ownHeaders = { ...settings.httpHeader, ...options.httpHeader };
  const headers = { ...(method === "post" ? state.defaultHeaders : {}), ...ownHeaders };
  const timeout = options.timeout || settings.timeout;
  const beginDate = Date.now();

  const log = (response?: HttpResponse, error?: unknown) =>
    quietly("log interceptor", () =>
      settings.logInterceptor?.({
        url,
        method,
        requestHeader: headers,
        requestData: params,
        ...(response && {
          status: response.status,
          responseHeader: response.headers,
          responseData: response.data,
        }),
        ...(error !== undefined && { error }),
        beginDate,
        time: Date.now() - beginDate,
        extraData: options.extraData,
        timeout,
      }),
    );

  const exchange = async () => {
    const message =
      method === "post"
        ? { url: requestUrl, body: bodyText(params, ownHeaders["Content-Type"]) }
        : { url: withParams(requestUrl, params) };
    return sendHttp({ ...message, method, headers, timeout, signal, anonymous });
  };

  try {
    const response = await exchange().catch((failure) => {
      log(failure instanceof TransportFailure ? failure.response : undefined, failure);
      throw failure;
    });
    log(response);
    return await defaultResultFilter(settings, response.data);
  } catch (failure) {
    let error = await getJxError(settings, failure);
    const { loginCount, confirmationCount } = call;
    Object.assign(error, { requestUrl, requestParams: params, loginCount, confirmationCount });
    quietly("error interceptor", () => {
      error = settings.resultErrorInterceptor?.(error, failure) ?? error;
    });
    throw error;
  }
}

function withParams(url: string, params: Fields): string {
  const query = queryText(params);
  return query ? withQuery(url, query) : url;
}

/**
 * A hook that fails is only logged: otherwise an answered request would count as failed and be sent
 * again.
 */
export function quietly(what: string, hook: () => void): void {
  try {
    hook();
  } catch (error) {
    logFailure(what, error);
  }
}
