/*
 * Sends a request to a single address and repeats it there, without the server switch that other
 * calls get. The settings, options and parameters are first copied and checked, and everything
 * afterwards works on the resulting call. A loop then asks the caller's callback for permission,
 * sends, and goes round again after failures that another attempt may cure. One abort signal spans
 * the whole loop, so a cancellation ends a wait for permission as well as a running attempt.
 */
import { confirmationCount, loginCount } from "../storage/login";
import { beginAttempt, type Call, type ClientState, send } from "./attempt";
import type { Fields, RequestOptions } from "./clientSettings";
import { queryText, withQuery } from "./encode";
import { JxError, NetErrorType } from "./errors";
import { snapshot } from "./snapshot";
import type { Method } from "./transport";

/** A path with a query may follow the origin; no user, no fragment, no query without a path. */
const FIXED_URL = /^https?:\/\/[^/?#@\\\s]+(\/[^#\\\s]*)?$/i;
const DEFAULT_TIMEOUT_MS = 15_000;

/**
 * Written the way `holdsKey` compares names: lower case, without hyphens and underscores.
 * "Proxy-Authorization" is looked up as "proxyauthorization", so an entry with a hyphen here would
 * match nothing.
 */
const CREDENTIALS = ["authorization", "proxyauthorization", "cookie", "cookie2"];
const IDENTITY = [...CREDENTIALS, "sessionid", "xsessionid", "phonesn", "xphonesn"];

const invalid = () =>
  new JxError("invalid fixed request configuration", { type: NetErrorType.requestSettingError });
const cancelled = () => new JxError("cancel request", { type: NetErrorType.cancelRequest });

/**
 * Sends to one origin only, and never with the user's identity from the app-wide settings. Before
 * each attempt the caller is asked whether that origin may still be used. The request works on
 * copies, so later changes of the client's settings don't affect it.
 */
export async function runFixedRequest(
  client: ClientState,
  url: string,
  params: object,
  method: Method,
  options: RequestOptions,
): Promise<unknown> {
  const { state, call, repeatTimes } = prepare(client, url, params, method, options);
  const running = beginAttempt(client, call.options);
  const stopped = new Promise<never>((_, reject) => {
    running.signal.addEventListener("abort", () => reject(cancelled()));
  });
  // Keeps an abort that nobody is waiting on from surfacing as an unhandled rejection; the races
  // still see it.
  stopped.catch(() => {});
  try {
    for (let retries = 0; ; retries += 1) {
      const allowed = await Promise.race([mayGo(call.options), stopped]);
      // A refusal ends the call as a cancellation, and since this stands outside the inner `try`,
      // it isn't repeated.
      if (!allowed) throw cancelled();
      try {
        return await Promise.race([send(state, call, running.signal), stopped]);
      } catch (error) {
        // With `repeatTimes` 2, failures at `retries` 0 and 1 go round again and the one at 2 is
        // thrown, after three sends.
        if (!isRepeatable(error as JxError) || retries >= repeatTimes) throw error;
      }
    }
  } finally {
    running.end();
  }
}

function isRepeatable({ type }: JxError): boolean {
  const { BusinessError, cancelRequest, requestSettingError } = NetErrorType;
  return type !== BusinessError && type !== cancelRequest && type !== requestSettingError;
}

async function mayGo({ fixedBeforeDispatch }: RequestOptions): Promise<boolean> {
  try {
    // Only the exact value true permits the attempt; 1, a missing result or a failing callback
    // counts as no.
    return (await fixedBeforeDispatch?.()) === true;
  } catch {
    return false;
  }
}

/** Copies everything that the request uses and refuses what would give the user away. */
function prepare(
  client: ClientState,
  url: string,
  callerParams: object,
  method: Method,
  callerOptions: RequestOptions,
): { state: ClientState; call: Call; repeatTimes: number } {
  let copies: { settings: ClientState["settings"]; options: RequestOptions; own: Fields };
  try {
    copies = {
      settings: snapshot(client.settings),
      options: snapshot(callerOptions),
      own: snapshot(callerParams as Fields),
    };
  } catch {
    throw invalid();
  }
  const { settings, options, own } = copies;
  const { urlParams, ...params } = { ...settings.commonParams, ...own };
  // `??` keeps a 0 from the options: `repeatTimes` 0 sends once, and `timeout` 0 isn't replaced by
  // the client's own.
  const repeatTimes = options.repeatTimes ?? settings.repeatTimes ?? 0;
  const timeout = options.timeout ?? settings.timeout ?? DEFAULT_TIMEOUT_MS;
  const appWide = [settings.commonParams, settings.commonUrlParams, settings.httpHeader];

  // The caller's own headers are held to the shorter list: a session id is refused in the app-wide
  // settings but accepted in `options.httpHeader`.
  const isSound =
    FIXED_URL.test(url) &&
    typeof options.fixedBeforeDispatch === "function" &&
    !settings.requestInterceptor &&
    !options.needEncryption &&
    !settings.encryptionApiKeyList?.includes(String(params.apiKey)) &&
    !options.serverUrlList?.length &&
    !holdsKey(appWide, IDENTITY) &&
    !holdsKey(options.httpHeader, CREDENTIALS) &&
    Number.isInteger(repeatTimes) &&
    repeatTimes >= 0 &&
    Number.isFinite(timeout) &&
    timeout >= 0;
  if (!isSound) throw invalid();

  const query = queryText({ ...settings.commonUrlParams, ...(urlParams as Fields) });
  const fullUrl = query ? withQuery(url, query) : url;
  const cancelKey = options.cancelKey ?? `fixed-${Math.random()}-${Date.now()}`;
  return {
    state: { ...client, settings: { ...settings, timeout } },
    call: {
      url: fullUrl,
      params,
      method,
      options: { ...options, timeout, cancelKey },
      loginCount: loginCount(),
      confirmationCount: confirmationCount(),
      anonymous: true,
    },
    repeatTimes,
  };
}

function holdsKey(value: unknown, keys: readonly string[]): boolean {
  if (value === null || typeof value !== "object") return false;
  return Object.entries(value).some(
    ([key, inner]) =>
      keys.includes(key.toLowerCase().replace(/[-_]/g, "")) || holdsKey(inner, keys),
  );
}
