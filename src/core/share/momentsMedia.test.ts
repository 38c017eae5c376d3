/*
 * Runs the media cache against a local HTTP server and the browser form of the file layer. `media`
 * sets the server's answers and redirects fetch to it, then returns the list of requests, so that
 * a test can tell a cached copy from a new download. The cache folder is emptied before each test,
 * since the tests share it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { type Answer, cutInside, json, serve } from "@/testing/httpServer";
import { logLines } from "@/testing/logLines";
import { files } from "../platform/files.web";
import {
  ensureMomentsLocalMedia,
  getMomentsCacheDirectory,
  prepareMomentsImageUpload,
  removeMomentsCachedFile,
  removeOldMomentsFiles,
} from "./momentsMedia";

const folder = getMomentsCacheDirectory();
/**
 * In latin1 "\x89" stays one byte; UTF-8 would make it two and spoil the PNG signature. The whole
 * is 17 bytes long.
 */
const png = Buffer.from("\x89PNG\r\n\x1a\n and more", "latin1");
const bytes =
  (content: Uint8Array): Answer =>
  (_request, response) =>
    void response.end(content);

/** Media come from https addresses only; here they lead to the test's server. */
async function media(...answers: Answer[]) {
  const server = await serve(...answers);
  // Kept before the stub replaces it, otherwise the stub would call itself without end.
  const real = fetch;
  vi.stubGlobal("fetch", (url: string, init: RequestInit) =>
    real(url.replace("https://media.example", server.url), init),
  );
  return server.seen;
}
afterEach(() => vi.unstubAllGlobals());
beforeEach(async () => {
  for (const path of await files.list(folder)) await files.remove(path);
});

/**
 * The key loses its "/" and the extension follows the given type, so the file is "k1.jpg" although
 * its content is a PNG.
 */
const get = (expectedSize?: number) =>
  ensureMomentsLocalMedia("https://media.example/1", "k/1", "image/jpeg", expectedSize);

describe("the media cache", () => {
  it("keeps a good copy and fetches another one when the size is wrong", async () => {
    const seen = await media(bytes(png));
    const target = `${folder}/k1.jpg`;
    // Both calls want the same target and so run in turn: the second finds 17 bytes, as it
    // expects, and sends no request.
    expect(await Promise.all([get(), get(png.length)])).toEqual([target, target]);
    expect(seen).toHaveLength(1);
    logLines();
    // The cached 17 bytes aren't the expected 5, so the copy is deleted and fetched again. The new
    // one is wrong too, and neither stays.
    await expect(get(5)).rejects.toThrow("moments_media_download_failed");
    expect(logLines()).toEqual([
      "download https://media.example/1: 200 ",
      `answer refused at "size ${png.length}, not 5"`,
    ]);
    expect(seen).toHaveLength(2);
    expect(await files.list(folder)).toEqual([]);
  });

  it("gives a download its final name only once it is complete", async () => {
    // Replaced once the request arrives; until it is called, the response stays open with only its
    // first half sent.
    let finish = () => {};
    await media((_request, response) => {
      response.write(png);
      finish = () => void response.end(png);
    });
    // Not awaited yet, because it can't settle before `finish` is called. The one file that the
    // poll finds is the ".part" file.
    const running = get();
    await expect.poll(() => files.list(folder)).toHaveLength(1);
    expect(await files.info(`${folder}/k1.jpg`)).toBeUndefined();
    finish();
    expect(await running).toBe(`${folder}/k1.jpg`);
  });

  // The first two are refused after the download returns, the third makes the download itself
  // fail. In each case the partial file is removed before the error is passed on.
  it.each([
    ["a bad status", json({}, 404), "moments_media_download_failed"],
    ["nothing", bytes(new Uint8Array()), "moments_media_download_empty"],
    ["half a picture", cutInside, "网络连接错误"],
  ])("keeps no file after %s", async (_name, answer, message) => {
    await media(answer);
    await expect(get()).rejects.toThrow(message);
    expect(await files.list(folder)).toEqual([]);
  });

  it("tells a picture's type by its content and drops a cached copy that isn't a picture", async () => {
    await media(bytes(png), bytes(Buffer.from("<html>")));
    const prepare = (source: string, key: string) =>
      prepareMomentsImageUpload(source, key, "image/jpeg");
    const path = `${folder}/a.jpg`;
    // The type comes from the content, while the path keeps the ".jpg" of the type that was asked
    // for.
    const image = { path, mime: "image/png", fileSize: png.length };
    expect(await prepare("https://media.example/a", "a")).toEqual(image);
    const notAnImage = prepare("https://media.example/b", "b");
    await expect(notAnImage).rejects.toThrow("moments_image_content_invalid");
    expect(await files.list(folder)).toEqual([path]);

    const writer = files.openWriter("/documents/own.txt");
    // Twelve bytes are enough to be recognised as WebP: "RIFF", four bytes of any value, "WEBP".
    writer.write(Buffer.from("RIFF1234WEBP"));
    writer.close();
    expect((await prepare("file:///documents/own.txt", "c")).mime).toBe("image/webp");
    await removeMomentsCachedFile("/documents/own.txt");
    await removeMomentsCachedFile(`file://${path}`);
    expect(await files.info("/documents/own.txt")).toBeDefined();
    expect(await files.list(folder)).toEqual([]);
  });
});

it("deletes the files of the cache once they are a day old", async () => {
  const path = "/cache/moments_dispatch/old.jpg";
  files.openWriter(path).close();
  // The clock is passed in, so no time has to pass: after 23 hours the file is within the 24-hour
  // limit, after 25 it is beyond it.
  await removeOldMomentsFiles(Date.now() + 23 * 3_600_000);
  expect(await files.info(path)).toBeDefined();
  await removeOldMomentsFiles(Date.now() + 25 * 3_600_000);
  expect(await files.info(path)).toBeUndefined();
});
