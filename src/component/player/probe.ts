import { streamFetch } from "@/core/platform/streamFetch";

/** The recording is an MPEG while the server still converts it. */
const CONVERTING = /\.mpeg(\?.*)?$/i;

/**
 * Asks the document server whether a recording can be played. It answers a plain request by sending
 * it on to the file as it is now; a server that doesn't answer well hasn't got the recording ready.
 * The answer's head tells that: loading the recording is left to the player.
 */
export async function isRecordingReady(
  uri: string,
  signal: AbortSignal,
  request: typeof streamFetch = streamFetch,
): Promise<boolean> {
  const probe = new AbortController();
  const end = () => probe.abort();
  signal.addEventListener("abort", end);
  try {
    const answer = await request(uri, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      signal: probe.signal,
    });
    return answer.ok && !CONVERTING.test(answer.url);
  } catch {
    return false;
  } finally {
    signal.removeEventListener("abort", end);
    end();
  }
}
