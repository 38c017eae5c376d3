import { streamFetch } from "@/core/platform/streamFetch";

/** The recording is an MPEG while the server still converts it. */
const CONVERTING = /\.mpeg(\?.*)?$/i;

/**
 * Asks the document server whether a recording can be played. The server redirects to the file in
 * its current format; after any error the recording counts as not ready. The response's headers are
 * enough: the recording itself is left to the player.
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
