/*
 * Sends the app's requests with `fetch` and reports their course through `emit`: the response,
 * then its text as data, then the completion, all under the request's id. `running` holds the
 * requests under way, which `abortRequest` and `isAsking` look up.
 */
import type { Any, Bridge } from "./bridge";

/** React Native's network module, built on Node's `fetch`. It keeps cookies, as the phone does. */
export function network({ emit, complain }: Bridge) {
  const cookies = new Map<string, string>();
  const running = new Map<number, AbortController>();

  function keepCookies(answer: Response): void {
    for (const line of answer.headers.getSetCookie()) {
      const [pair = ""] = line.split(";");
      // `a=1; Path=/` is kept as `a=1` under `a`, so a later cookie of that name replaces it.
      cookies.set(pair.slice(0, pair.indexOf("=")), pair);
    }
  }

  async function sendRequest(...request: Any[]): Promise<void> {
    const [method, url, id, given, body, responseType, , , withCookies] = request;
    const headers = new Headers([...given]);
    if (withCookies && cookies.size > 0) headers.set("Cookie", [...cookies.values()].join("; "));
    const abort = new AbortController();
    running.set(id, abort);
    try {
      // An empty text becomes null, since `fetch` refuses a GET with any body.
      const sent = { method, headers, body: body.string || null, signal: abort.signal };
      const answer = await fetch(url, sent);
      if (withCookies) keepCookies(answer);
      emit("didReceiveNetworkResponse", [id, answer.status, Object.fromEntries(answer.headers)]);
      const text = await answer.text();
      if (answer.status >= 400) complain(`${method} ${url} was answered with ${text}`);
      // The text is its own blob id, so `readAsText` can hand it back without a store.
      const blob = { blobId: text, offset: 0, size: text.length };
      emit("didReceiveNetworkData", [id, responseType === "blob" ? blob : text]);
      emit("didCompleteNetworkResponse", [id, null]);
    } catch (error) {
      // After an abort the app hears of no completion.
      if (!abort.signal.aborted) emit("didCompleteNetworkResponse", [id, String(error)]);
    } finally {
      running.delete(id);
    }
  }

  return {
    isAsking: () => running.size > 0,
    modules: {
      Networking: { sendRequest, abortRequest: (id: number) => running.get(id)?.abort() },
      FileReaderModule: { readAsText: async ({ blobId }: Any) => blobId },
    },
  };
}
