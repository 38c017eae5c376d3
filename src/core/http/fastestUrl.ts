import { settings } from "../settings/settings";
import { sendHttp } from "./transport";

const PROBE_TIMEOUT_MS = 5000;

/** Asks every candidate at once; the first healthy answer wins. Nothing when none is healthy. */
export async function fastestUrl(
  candidates: readonly string[] = settings.fastServerUrls,
): Promise<string | undefined> {
  const losers = new AbortController();
  const probe = async (url: string) => {
    const request = { url, method: "get", headers: {}, timeout: PROBE_TIMEOUT_MS } as const;
    await sendHttp({ ...request, signal: losers.signal, anonymous: true });
    return url;
  };
  try {
    return await Promise.any(candidates.map(probe));
  } catch {
    return undefined;
  } finally {
    losers.abort();
  }
}
