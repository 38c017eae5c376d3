/*
 * Runs the opening of result files with a stubbed `fetch` and a mocked native opener, against the
 * app's own cache folder. `serve` gives an acceptable answer by default, and the tests replace one
 * property or the login check to see that path fail. Besides the error code they look at what is
 * left in the cache and whether the opener was called.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { files } from "@/core/platform/files";
import { workPhone } from "@/core/platform/workPhone.web";
import { openQueryResource, responseFileName } from "./files";

const caller = { sessionId: "s", phoneSn: "SN", baseURL: "https://h" };
/**
 * The size is that of the default body, `data`. The capital ending shows that the cache path gets
 * it in lower case.
 */
const file = { resourceRef: "r", fileName: "销售.XLSX", mimeType: "a/sheet", sizeBytes: 4 };
const NAMED = `attachment; filename*=UTF-8''${encodeURIComponent(file.fileName)}`;
const opener = vi.fn();

function serve({ body = "data", status = 200, type = "application/octet-stream", name = NAMED }) {
  const headers = { "Content-Type": type, "Content-Disposition": name };
  // Made anew for each call, because the body of a `Response` can be read just once.
  const fetch = vi.fn(async () => new Response(body, { status, headers }));
  vi.stubGlobal("fetch", fetch);
  return fetch;
}

const cached = () => files.list(files.cacheFolder());

beforeEach(async () => {
  // `mockReset` returns the mock itself, so this line both forgets earlier calls and results and
  // registers it.
  workPhone.answer("FileShareModule", "openFile", opener.mockReset());
  for (const path of await cached()) await files.remove(path);
});

describe("a result file", () => {
  it("is opened from the cache under a name of the app's own", async () => {
    const fetch = serve({});
    await openQueryResource(caller, file, () => true);
    const [path] = await cached();
    // The name consists of a random id of 32 hexadecimal digits and the ending, with nothing else
    // from the server's name.
    expect(path).toMatch(/^\/cache\/query_[\da-f]{32}\.xlsx$/);
    expect(opener.mock.calls).toEqual([[path, "a/sheet", "打开文件"]]);
    expect(fetch.mock.calls).toMatchObject([[expect.anything(), { redirect: "manual" }]]);
  });

  // Trailing spaces keep the JSON valid while they enlarge it. A padding of 65536 takes it over
  // the limit for reading a refusal, so its code is lost.
  const refusal = (padding: number) => ({
    type: "Application/JSON; charset=utf-8",
    body: JSON.stringify({ data: { errorCode: "NO_PERMISSION" } }) + " ".repeat(padding),
  });
  // `dat` has 3 bytes where 4 were announced. The two refusals come with status 200, so it is
  // their type that marks them.
  it.each([
    ["of another size", { body: "dat" }, "INVALID_RESOURCE"],
    ["of another type", { type: "text/html" }, "INVALID_RESOURCE"],
    ["with a plain name", { name: "attachment; filename=a.xlsx" }, "INVALID_RESOURCE"],
    ["that has moved", { status: 302 }, "INVALID_RESOURCE"],
    ["that is refused", refusal(0), "NO_PERMISSION"],
    ["that is refused at length", refusal(65536), "RESOURCE_UNAVAILABLE"],
  ])("%s is neither opened nor kept", async (_, answer, code) => {
    serve(answer);
    await expect(openQueryResource(caller, file, () => true)).rejects.toMatchObject({ code });
    expect([await cached(), opener.mock.calls]).toEqual([[], []]);
  });

  it("isn't kept after a change of the login or a failure of the opener", async () => {
    const fetch = serve({});
    // True until `fetch` is called, so the check before the download passes and the one after it
    // fails, when there is already a file to remove.
    const untilFetched = () => fetch.mock.calls.length === 0;
    await expect(openQueryResource(caller, file, untilFetched)).rejects.toMatchObject({
      code: "IDENTITY_CHANGED",
    });
    opener.mockRejectedValue(new Error("no app"));
    await expect(openQueryResource(caller, file, () => true)).rejects.toMatchObject({
      code: "RESOURCE_UNAVAILABLE",
    });
    expect(await cached()).toEqual([]);
  });

  it("that is announced as too large isn't fetched", async () => {
    const fetch = serve({});
    // One byte more than 100 MiB, which is 104857600.
    const large = { ...file, sizeBytes: 104857601 };
    await expect(openQueryResource(caller, large, () => true)).rejects.toThrow();
    expect(fetch).not.toHaveBeenCalled();
  });

  // Spaces around the value are dropped before decoding. `%2F` and `%0A` decode to a slash and a
  // line break, and `%E8` is the start of an unfinished UTF-8 sequence, which can't be decoded.
  it.each([
    ["FILENAME*=utf-8'' %E8%A1%A8.pdf ; x=1", "表.pdf"],
    ["a; filename*=UTF-8''a%2Fb", undefined],
    ["a; filename*=UTF-8''a%0Ab", undefined],
    ["a; filename*=UTF-8''..", undefined],
    ["a; filename*=UTF-8''%E8", undefined],
    ["a; xfilename*=UTF-8''b", undefined],
  ])("is named by %s", (header, name) => expect(responseFileName(header)).toBe(name));
});
