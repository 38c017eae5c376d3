import { confirmationCount, loginCount } from "../storage/login";
import { type Attempt, beginAttempt, type Call, type ClientState, quietly, send } from "./attempt";
import {
  type ClientSettings,
  defaultSettings,
  type Fields,
  type Headers,
  type NetworkLogInfo,
  type RequestOptions,
} from "./clientSettings";
import { encodeUrl } from "./encode";
import { type Envelope, isCancel, JxError, NetErrorType } from "./errors";
import { fastestUrl } from "./fastestUrl";
import { needRetry, needServerSwitch, type RetryInfo, switchPostFullUrl } from "./retry";
import type { Method } from "./transport";

export type { Envelope, NetworkLogInfo, RequestOptions };
export { isCancel, JxError, NetErrorType };

const transportHeaders = (): Headers => ({ "Content-Type": "application/x-www-form-urlencoded" });

/** The app's HTTP client. `jxFetch` is the one instance; tests make their own. */
export function createClient(probe: () => Promise<string | undefined> = fastestUrl) {
  const state: ClientState = {
    settings: defaultSettings(),
    baseUrl: "",
    defaultHeaders: transportHeaders(),
    cancellations: new Map(),
  };
  const { settings, cancellations } = state;

  async function start<T>(
    method: Method,
    url: string,
    callerParams: object,
    callerOptions: RequestOptions,
    fullUrl = false,
  ): Promise<T> {
    const begun = {
      loginCount: callerOptions.loginCount ?? loginCount(),
      confirmationCount: confirmationCount(),
    };
    if (callerOptions.fixedRequest) {
      const { runFixedRequest } = await import("./fixedRequest");
      return runFixedRequest(state, url, callerParams, method, callerOptions) as Promise<T>;
    }
    let params = callerParams as Fields;
    let options = callerOptions;
    if (settings.requestInterceptor) {
      options = { ...callerOptions };
      params = settings.requestInterceptor(params, options);
    }
    params = { ...settings.commonParams, ...params };

    const listed = settings.encryptionApiKeyList?.includes(String(params.apiKey));
    const security =
      method === "post" && (options.needEncryption || listed)
        ? (await import("./encryptSvc")).EncryptSvc.getInstance(client.post)
        : undefined;
    if (security) params = await security.encrypt(params);

    const call = { ...encodeUrl(url, params, settings.commonUrlParams), method, options };
    const body = await run({ ...call, ...begun }, fullUrl);
    return (security ? security.decryptRes(body as Envelope) : body) as T;
  }

  /** Repeats the call until it is answered or its retries are used up. */
  async function run(first: Call, fullUrl: boolean): Promise<unknown> {
    const info: RetryInfo = {};
    let call = first;
    for (;;) {
      const attempt = beginAttempt(state, call.options);
      try {
        return await send(state, call, attempt.signal);
      } catch (error) {
        call = await nextCall(call, error as JxError, info, fullUrl, attempt);
      } finally {
        attempt.end();
      }
    }
  }

  /** The call for the next attempt. Throws the error if there is none. */
  async function nextCall(
    call: Call,
    error: JxError,
    info: RetryInfo,
    fullUrl: boolean,
    attempt: Attempt,
  ): Promise<Call> {
    const { type } = error;
    if (type === NetErrorType.cancelRequest || type === NetErrorType.requestSettingError) {
      throw error;
    }
    Object.assign(info, { error, config: call.options });
    let { url } = call;
    if (needServerSwitch(info)) {
      if (fullUrl) url = switchPostFullUrl(call.options.serverUrlList) ?? url;
      else await switchFastUrl();
    }
    if (!needRetry(info, call.options, settings)) {
      quietly("result interceptor", () => settings.resultInterceptor?.(error));
      throw error;
    }
    // Somebody may have cancelled while the network state was read or servers were compared.
    if (attempt.signal.aborted) {
      throw new JxError("cancel request", { ...error, type: NetErrorType.cancelRequest });
    }
    settings.infoLog?.(
      `触发重试 url = ${call.url}, params = ${JSON.stringify(call.params)}, retryInfo = ${JSON.stringify(info)}`,
    );
    return { ...call, url };
  }

  /** The fail-over: every later request goes to the other server, and nothing switches back. */
  async function switchFastUrl(): Promise<void> {
    const listed = switchPostFullUrl(settings.serverList);
    if (listed) {
      state.baseUrl = listed;
      return;
    }
    const fastest = await probe().catch(() => undefined);
    if (fastest?.startsWith("http")) state.baseUrl = fastest;
  }

  const client = {
    /** Version of the `fixedRequest` option. */
    get fixedRequestVersion(): 1 {
      return 1;
    },
    /** Resets the default headers; called before `setRequestConfig`. */
    init(): void {
      state.defaultHeaders = transportHeaders();
    },
    setRequestConfig(changes: Partial<ClientSettings>): void {
      Object.assign(settings, changes);
      if ("baseURL" in changes) state.baseUrl = settings.baseURL;
    },
    setCommonParams(fields: Fields): void {
      settings.commonParams = { ...settings.commonParams, ...fields };
    },
    setUrlCommonParams(fields: Fields): void {
      settings.commonUrlParams = { ...settings.commonUrlParams, ...fields };
    },
    getRequestConfig: (): ClientSettings => settings,
    /** Changes only the current server, as a fail-over does. */
    setBaseUrl(url: string): void {
      state.baseUrl = url;
    },
    getBaseUrl: (): string => state.baseUrl,
    /**
     * Routes a login to a server: the configured and the current address move together, so that no
     * part of the app takes one server's session to another.
     */
    setServer(url: string): void {
      settings.baseURL = url;
      state.baseUrl = url;
    },
    get: <T = Envelope>(url: string, params: object = {}, options: RequestOptions = {}) =>
      start<T>("get", url, params, options),
    post: <T = Envelope>(url: string, params: object = {}, options: RequestOptions = {}) =>
      start<T>("post", url, params, options),
    /** A POST to an absolute address; a fail-over uses the call's own `serverUrlList`. */
    postFullUrl: <T = Envelope>(url: string, params: object = {}, options: RequestOptions = {}) =>
      start<T>("post", url, params, options, true),
    cancelAllRequest(): void {
      const running = [...cancellations.values()];
      cancellations.clear();
      for (const cancel of running) cancel();
    },
    cancelRequestByKey(key: string): void {
      cancellations.get(key)?.();
      cancellations.delete(key);
    },
  };
  return client;
}

export type JxFetch = ReturnType<typeof createClient>;

export const jxFetch = createClient();
