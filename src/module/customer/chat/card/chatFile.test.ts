/*
 * Tests the download and opening of chat files with a stubbed `fetch` and a mocked native opener.
 * The files found in the cache folder afterwards show whether a failure cleaned up after itself.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { files } from "@/core/platform/files";
import { nativeModule } from "@/core/platform/nativeModule";
import { raiseLoginCount } from "@/core/storage/login";
import { downloadAndOpenChatFile } from "./chatFile";

vi.mock("@/core/platform/nativeModule");

const openFile = vi.fn();
const cached = () => files.list("/cache");

function serve(body: string, status = 200) {
  // A new Response for each call, because a body can be read only once.
  const fetch = vi.fn(async () => new Response(body, { status }));
  vi.stubGlobal("fetch", fetch);
  return fetch;
}

beforeEach(async () => {
  // The cache outlives a test, so a file left by one would spoil the next one's listing.
  for (const path of await cached()) await files.remove(path);
  openFile.mockReset();
  vi.mocked(nativeModule).mockReturnValue({ openFile });
});

it.each([
  ["..\\报价单.PDF", "/cache/chat_123.pdf", "application/pdf"],
  ["无后缀", "/cache/chat_123", "application/octet-stream"],
])("opens %j from one download, however often it is asked for", async (name, path, type) => {
  const fetch = serve("内容");
  // `00123` and `123` are one id and so one path, which makes the second call join the first.
  await Promise.all([downloadAndOpenChatFile("00123", name), downloadAndOpenChatFile("123", name)]);
  expect(fetch).toHaveBeenCalledOnce();
  expect(openFile.mock.calls).toEqual([[path, type, "打开文件"]]);
  expect(await files.readText(path)).toBe("内容");
});

it("opens nothing if another login has begun meanwhile", async () => {
  serve("内容");
  const opening = downloadAndOpenChatFile("123", "a.pdf");
  // The call above has already noted the old count, as an async function runs at once up to its
  // first wait.
  raiseLoginCount();
  await expect(opening).rejects.toThrow("login_changed");
  expect([openFile.mock.calls, await cached()]).toEqual([[], []]);
});

it.each([
  ["download_status_404", () => serve("没有", 404)],
  ["empty_file", () => serve("")],
  ["file_opener_missing", () => vi.mocked(nativeModule).mockReturnValue(undefined)],
  ["no app", () => openFile.mockRejectedValue(new Error("no app"))],
])("leaves no file after %s", async (code, spoil) => {
  serve("内容");
  // Must follow `serve`, or the good answer would replace the 404 and the empty body.
  spoil();
  await expect(downloadAndOpenChatFile("123", "a.pdf")).rejects.toThrow(code);
  expect(await cached()).toEqual([]);
});
