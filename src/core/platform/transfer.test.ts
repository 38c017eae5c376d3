/*
 * Runs `download` and `upload` against stubbed transports and looks at what callers, the log and
 * the file store get. Downloads go through a stubbed `fetch`, uploads through a stubbed
 * `XMLHttpRequest`. Fake timers drive the tests of slow transfers, because a timeout counts from
 * the last progress and not from the start. The last cases check which addresses are left alone by
 * the rewriting to the local server.
 */
import { afterEach, describe, expect, it, onTestFinished, vi } from "vitest";
import { logLines } from "@/testing/logLines";
import { settings } from "../settings/settings";
import { fetchAddress } from "./fetchAddress";
import { files } from "./files";
import { download, upload } from "./transfer";

// Requests to files.invalid are expected at this origin, with their path kept.
settings.serverOrigin = "http://127.0.0.1:1";

// Without this, the failing `openWriter` or a stubbed transport would leak into the next test.
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const request = { url: "https://files.invalid/doc/stream/1", to: "/cache/a", timeout: 0 };

/**
 * Makes `fetch` answer with `bytes` zero bytes, whatever `headers` announce, so a test can let the
 * two disagree.
 */
function answering(bytes: number, headers: Record<string, string> = {}) {
  const fetch = vi.fn(async (_url: string) => new Response(new Uint8Array(bytes), { headers }));
  vi.stubGlobal("fetch", fetch);
  return fetch;
}

describe("a download", () => {
  // The length check applies only to a known length of an unencoded body. Without the header the
  // total is 0, and 400 < 0 is false; with gzip, 400 bytes against 1000 are no sign of a cut
  // connection.
  it.each([
    ["a file of the announced length", { "content-length": "400" }],
    ["a file of unknown length", {}],
    ["a file that was sent compressed", { "content-length": "1000", "content-encoding": "gzip" }],
  ])("keeps %s", async (_, headers) => {
    const fetch = answering(400, headers);
    await download(request);
    expect((await files.info(request.to))?.size).toBe(400);
    expect(fetch.mock.calls[0]?.[0]).toBe("http://127.0.0.1:1/doc/stream/1");
  });

  // The query is cut off before logging, so a signature in it doesn't get into the log.
  it("logs the type of what came, and the address without its parameters", async () => {
    answering(9, { "content-type": "text/html" });
    logLines();
    await download({ ...request, url: `${request.url}?signature=s` });
    expect(logLines()).toEqual([`download ${request.url}: 200 text/html`]);
  });

  // The stream ends normally after 400 of 1000 bytes, so only the comparison of lengths reveals
  // the break; the part already written is then removed.
  it("fails and leaves no file when fewer bytes come than were announced", async () => {
    answering(400, { "content-length": "1000" });
    await expect(download(request)).rejects.toMatchObject({ reason: "network" });
    expect(await files.info(request.to)).toBeUndefined();
  });

  it("can take any time while bytes arrive, and times out when they stop", async () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    let arrive = (_bytes: Uint8Array) => {};
    vi.stubGlobal("fetch", async (_url: string, { signal }: RequestInit) => {
      const body = new ReadableStream({
        start(stream) {
          arrive = (bytes) => stream.enqueue(bytes);
          // Passes the deadline's abort on to the reader, as a real `fetch` does; otherwise
          // `download` would wait for the next byte forever.
          signal?.addEventListener("abort", () => stream.error(new Error("aborted")));
        },
      });
      return new Response(body);
    });
    const failed = vi.fn();
    // Not awaited, because the test has to move the clock while the transfer runs.
    download({ ...request, timeout: 60 }).catch(failed);
    for (let chunk = 0; chunk < 3; chunk += 1) {
      await vi.advanceTimersByTimeAsync(50);
      arrive(new Uint8Array(1));
    }
    // Bytes came at 50, 100 and 150 ms, and each renewed the 60 ms. The deadline is therefore at
    // 210: nothing has failed at 209, and the next millisecond ends it.
    await vi.advanceTimersByTimeAsync(59);
    expect(failed).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect(failed).toHaveBeenCalledWith(expect.objectContaining({ reason: "timeout" }));
  });

  it("distinguishes a full disk from a broken network, and logs it", async () => {
    answering(400);
    logLines();
    const cause = new Error("ENOSPC");
    const write = () => {
      throw cause;
    };
    // The error from `write` must keep its reason "file" on the way out, and not be turned into
    // "network" like other errors.
    vi.spyOn(files, "openWriter").mockReturnValue({ write, close() {} });
    await expect(download(request)).rejects.toMatchObject({ reason: "file", cause });
    expect(logLines()).toEqual(["download https://files.invalid/doc/stream/1: file: Error ENOSPC"]);
  });
});

describe("an upload", () => {
  /** A server that never answers; gives what was sent to it. */
  function silentServer() {
    // Holds the address first, then the headers in the order in which they were set.
    const sent: string[] = [];
    // Shared with the request as its `upload`, so a test can call the progress handler that
    // `sendFile` puts here.
    const watched = { onprogress: (_progress: object) => {} };
    class SilentRequest {
      upload = watched;
      onabort = () => {};
      open = (_method: string, url: string) => sent.push(url);
      setRequestHeader = (name: string, value: string) => sent.push(`${name}: ${value}`);
      /**
       * `sendFile` rejects in `onabort`, so the timeout shows up only if aborting calls it.
       */
      abort = () => this.onabort();
      send() {}
    }
    vi.stubGlobal("XMLHttpRequest", SilentRequest);
    // Creates an empty file for the upload to read.
    files.openWriter("/cache/b").close();
    return { sent, watched };
  }

  // A bare file gets the default type or keeps the caller's, however its name is written. A form
  // drops the caller's type, since the transport must name the boundary itself.
  it.each([
    ["/cache/b", {}, ["Content-Type: application/octet-stream"]],
    ["/cache/b", { "content-type": "video/mp4", a: "1" }, ["content-type: video/mp4", "a: 1"]],
    [[{ name: "n", value: "v" }], { "CONTENT-TYPE": "video/mp4", a: "1" }, ["a: 1"]],
  ])(
    "of %j with the headers %j sends at most one content type, and reports a timeout",
    async (body, headers, expected) => {
      const { sent } = silentServer();
      const running = upload({ url: "https://files.invalid/doc/up", body, headers, timeout: 1 });
      await expect(running).rejects.toMatchObject({ reason: "timeout" });
      expect(sent).toEqual(["http://127.0.0.1:1/doc/up", ...expected]);
    },
  );

  it("can take any time while bytes are sent, and times out when they stop", async () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { watched } = silentServer();
    const failed = vi.fn();
    upload({ url: "up", body: "/cache/b", timeout: 60 }).catch(failed);
    for (const loaded of [1, 2, 3]) {
      await vi.advanceTimersByTimeAsync(50);
      watched.onprogress({ loaded, total: 9 });
    }
    expect(failed).not.toHaveBeenCalled();
    // The last progress was at 150 ms, so the upload times out at 210.
    await vi.advanceTimersByTimeAsync(60);
    expect(failed).toHaveBeenCalledWith(expect.objectContaining({ reason: "timeout" }));
  });
});

// Each contains the local server's name, but as part of a longer host, with another port, as user
// info or inside the query.
it.each([
  "https://files.invalid.example.com/a",
  "https://files.invalid:8443/a",
  "https://files.invalid@example.com/a",
  "https://example.com/?from=https://files.invalid/a",
])("%s isn't a file of the local server", (url) => {
  expect(fetchAddress(url)).toBe(url);
});
