/** The recording is an MPEG while the server still converts it. */
const CONVERTING = /\.mpeg(\?.*)?$/i;

/**
 * Asks the document server whether a recording can be played. It answers a plain request by sending
 * it on to the file as it is now; a server that doesn't answer well hasn't got the recording ready.
 */
export async function isRecordingReady(
  uri: string,
  signal: AbortSignal,
  request: typeof fetch = fetch,
): Promise<boolean> {
  try {
    const answer = await request(uri, {
      method: "POST",
      headers: { "Content-Type": "application/json" },
      signal,
    });
    return answer.ok && !CONVERTING.test(answer.url);
  } catch {
    return false;
  }
}
