import { inTurn } from "../async/inTurn";
import { queryText, withQuery } from "../http/encode";
import { jxFetch } from "../http/jxFetch";
import { sendHttp } from "../http/transport";
import { deviceInfo } from "../platform/device";
import { deviceStorage } from "../platform/storage";
import { envConfig, PRODUCT_ENVIRONMENT } from "../settings/config";
import { settings } from "../settings/settings";
import { storedSessionId } from "../storage/login";
import { joinUrl } from "../text/url";

const UPLOAD_TIMEOUT_MS = 30_000;

export const SOURCE_APP = "EMPLOYEE_APP";

/** Whose usage is recorded, and where it goes. It can change between any two steps. */
export interface UsageIdentity {
  sessionId: string;
  /** The app's version name. */
  version: string;
  baseUrl: string;
  /** Different for each session, server, build environment and version. */
  namespace: string;
}

async function currentIdentity(): Promise<UsageIdentity | undefined> {
  // A stored login would be the normal app's: the partner build counts nothing.
  if (settings.PELMAR_PARTNER_BUILD) return undefined;
  try {
    const sessionId = await storedSessionId();
    if (!sessionId) return undefined;
    const { sha256Hex } = await import("../text/sha256");
    const version = deviceInfo().appVersion;
    const baseUrl =
      jxFetch.getRequestConfig().baseURL || jxFetch.getBaseUrl() || envConfig.entranceServerUrl;
    const session = sha256Hex(sessionId).slice(0, 16);
    const namespace = [PRODUCT_ENVIRONMENT, baseUrl, SOURCE_APP, version, session].join("|");
    return { sessionId, version, baseUrl, namespace };
  } catch {
    return undefined;
  }
}

/** Bypasses the app's HTTP client: no logging, retries or error handling. */
async function post(
  { baseUrl }: UsageIdentity,
  path: string,
  query: Record<string, string>,
  body: object,
): Promise<unknown> {
  const answer = await sendHttp({
    url: withQuery(joinUrl(baseUrl, path), queryText(query)),
    method: "post",
    headers: { "Content-Type": "application/json" },
    body: JSON.stringify(body),
    timeout: UPLOAD_TIMEOUT_MS,
    signal: new AbortController().signal,
  });
  return answer.data;
}

/** The usage queue and the task-load receipts share one chain of steps; uploads run beside it. */
export const usageStep = <T>(
  work: (identity: UsageIdentity | undefined) => Promise<T>,
): Promise<T> => inTurn("employee_usage", async () => work(await currentIdentity()));

/**
 * What the usage queue and the task-load receipts need: the phone's storage and the way to the
 * server.
 */
export const usageNeeds = { storage: deviceStorage, post };
export type UsageNeeds = typeof usageNeeds;
