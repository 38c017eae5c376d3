// @vitest-environment jsdom
import { beforeEach, describe, expect, it, vi } from "vitest";
import { json, serve, silence } from "@/testing/httpServer";
import { files } from "../platform/files.web";
import { jxFetch } from "./jxFetch";
import { doMd, uploadFile, uploadImage } from "./upload";

// jsdom can't resize pictures: each pass writes a file of the next size instead.
const sizes: number[] = [];
// Vitest moves this call above the imports. The factory may still mention `files` and `sizes`,
// because they are read only when `resizeImage` runs.
vi.mock("../platform/imageResize", () => ({
  resizeImage: async (path: string) => {
    const smaller = `${path}+`;
    const writer = files.openWriter(smaller);
    writer.write(new Uint8Array(sizes.shift() ?? 0));
    writer.close();
    return smaller;
  },
}));

beforeEach(() => {
  const writer = files.openWriter("/cache/a b.jpg");
  writer.write(new TextEncoder().encode("picture"));
  writer.close();
  // `jxFetch` is shared by the tests here, and parameters left over from one would turn up in the
  // next one's addresses.
  delete jxFetch.getRequestConfig().commonParams;
});

describe("uploadFile", () => {
  it("needs an address and a path", async () => {
    // An empty address and an empty list both fail on the first entry, before the path is looked
    // at.
    await expect(uploadFile("", "/cache/a")).rejects.toThrow("请设置url地址");
    await expect(uploadFile([], "/cache/a")).rejects.toThrow("请设置url地址");
    await expect(uploadFile("http://x", "")).rejects.toThrow("请设置文件路径");
  });

  it("sends the file as the body, with the client's common parameters", async () => {
    const server = await serve(json({ id: 1 }), json({ id: 2 }));
    // Empty parameters are still an object, so `withQuery` runs with no text to add; the pattern
    // below therefore tolerates a bare "?".
    jxFetch.setCommonParams({});
    expect(await uploadFile(`${server.url}/上传`, "file:///cache/a b.jpg")).toEqual({ id: 1 });
    jxFetch.setCommonParams({ v: "1 2" });
    expect(await uploadFile(`${server.url}/u?x`, "/cache/a b.jpg", { dataType: "text" })).toBe(
      '{"id":2}',
    );
    expect(server.seen.map((one) => one.url)).toEqual([
      expect.stringMatching(/^\/%E4%B8%8A%E4%BC%A0\??$/),
      "/u?x&v=1%202",
    ]);
    expect(server.seen[0]).toMatchObject({
      body: "picture",
      headers: { "content-type": "application/octet-stream" },
    });
  });

  // Without `repeatTimes` there are 1 + (3 - 1) = 3 attempts, one for each address. With 4 there
  // are 1 + 4 = 5, and the remainder by 3 leads the last two back to /0 and /1.
  it.each([
    { repeatTimes: undefined, tried: ["/0", "/1", "/2"] },
    { repeatTimes: 4, tried: ["/0", "/1", "/2", "/0", "/1"] },
  ])("tries its addresses in turn, repeatTimes $repeatTimes", async ({ repeatTimes, tried }) => {
    // Only status 200 counts as taken, so a 201 moves the upload on to its next address.
    const server = await serve(json({}, 201));
    const urls = [0, 1, 2].map((index) => `${server.url}/${index}`);
    const options = repeatTimes ? { repeatTimes } : {};
    const failure = uploadFile(urls, "file:///cache/a b.jpg", options);
    await expect(failure).rejects.toThrow("上传文件失败:/cache/a b.jpg");
    expect(server.seen.map((one) => one.url)).toEqual(tried);
  });

  it("times out and can be cancelled", async () => {
    const server = await serve(silence);
    const slow = uploadFile(server.url, "/cache/a b.jpg", { timeout: 50 });
    await expect(slow).rejects.toThrow("网络不给力，请重试");
    const url = `${server.url}/cancelled`;
    const arrived = () => server.seen.filter((one) => one.url === "/cancelled");
    // The address is given twice so that a second attempt would be possible; the single arrival
    // shows that cancelling ends the whole upload.
    const cancelled = uploadFile([url, url], "/cache/a b.jpg", {
      // The handle comes before the transfer starts, so cancelling waits until the server has seen
      // the request.
      cancelHandle: (transfer) =>
        void vi.waitUntil(() => arrived().length > 0).then(() => transfer.cancel()),
    });
    await expect(cancelled).rejects.toThrow("cancel request");
    expect(arrived()).toHaveLength(1);
  });
});

it("uploadImage sends a form, to the second address when the first fails", async () => {
  // `uploadImage` sets one retry by default, which is just enough to reach the second address.
  const server = await serve(json({}, 500), json({ id: 2 }));
  const urls = [`${server.url}/0`, `${server.url}/1`];
  const options = { extraFormData: { kind: "photo" } };
  expect(await uploadImage(urls, "/cache/a b.jpg", options)).toEqual({ id: 2 });
  expect(server.seen.map((one) => one.url)).toEqual(["/0", "/1"]);
  const { headers, body = "" } = server.seen[1] ?? {};
  expect(headers?.["content-type"]).toMatch(/^multipart\/form-data; ?boundary=/);
  const file = body.indexOf('name="a b.jpg"; filename="a b.jpg"');
  expect(file).toBeGreaterThan(0);
  // `indexOf` gives -1 for a missing part, so this proves that the field is there and that it
  // follows the file.
  expect(body.indexOf('name="kind"')).toBeGreaterThan(file);
  expect(body).toContain("picture");
});

// 2097152 bytes is exactly the limit and stops after one pass. In the second row each size is over
// it, and the third result, 2097153, is sent all the same. The final 1 would appear only if there
// were a pass too many.
it.each([
  { passes: "one pass", made: [2097152, 1], sent: 2097152 },
  { passes: "three passes at most", made: [2097155, 2097154, 2097153, 1], sent: 2097153 },
])("uploadImage shrinks a photo in $passes", async ({ made, sent }) => {
  const server = await serve(json({}));
  // Refills the list in place, since the mock holds this very array, and drops the size that the
  // previous row left unused.
  sizes.splice(0, sizes.length, ...made);
  // Replaces the form's content type, so the body is the bare file and its length is the file's
  // size.
  const options = { httpHeader: { "Content-Type": "image/jpeg" } };
  await uploadImage(server.url, "/cache/a b.jpg", options, true);
  expect(server.seen[0]?.body).toHaveLength(sent);
});

it("doMd posts its event once and never fails", async () => {
  const server = await serve(json({}, 500));
  // `type` and `event` are given here to show that `doMd` overrides them, while `screen` passes
  // through.
  doMd({ type: "mine", event: "mine", screen: "待办" }, `${server.url}/md`);
  doMd({ nobody: "listens" });
  await expect.poll(() => server.seen.length).toBe(1);
  expect(JSON.parse(server.seen[0]?.body ?? "")).toMatchObject({
    type: "md",
    event: "tarvo_front",
    screen: "待办",
    productVersion: "1.0.0",
    systemVersion: "14",
    datetime: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
  });
});
