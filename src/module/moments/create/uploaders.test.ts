/*
 * Drives both uploaders through their upload method, with the API, the transfer and the frame
 * extraction mocked, while files go through the files module. The picture tests check what is
 * announced, sent and confirmed. The video tests keep both transfers open, so that each can report
 * and end when the test says so.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { files } from "@/core/platform/files";
import { TransferFailure, type UploadRequest, upload } from "@/core/platform/transfer";
import { confirmMomentsMedia, createMomentsUploadTicket } from "../api";
import type { MomentsEditorMedia } from "../editor/MomentsEditorModel";
import { MomentsImageUploader } from "./MomentsImageUploader";
import { MomentsVodUploader } from "./MomentsVodUploader";

vi.mock("../api");
// Only upload is replaced. The uploaders still need the real isSuccess, and the real
// TransferFailure class for their instanceof check.
vi.mock("@/core/platform/transfer", async (original) => ({
  ...(await original<object>()),
  upload: vi.fn(),
}));
vi.mock("@/core/platform/videoFrame", () => ({
  writeFirstFrame: async (_video: string, to: string) => write(to, "jpeg"),
}));

function write(path: string, content: string) {
  const writer = files.openWriter(path);
  // In latin1 each of these characters is one byte, so \x89 stays a single byte and the string's
  // length equals the file's size.
  writer.write(Buffer.from(content, "latin1"));
  writer.close();
}

const answer = (status: number, text = "") => ({ status, text, headers: {} });
/**
 * A timer fires after the promise callbacks that are already queued, so the steps that follow an
 * ended transfer have run by then.
 */
const settled = () => new Promise((done) => setTimeout(done));
/**
 * The size of 99 matches neither picture written below, 8 and 3 bytes long. That shows whether the
 * announced size was read from the file.
 */
const item = (path: string, mime: string) =>
  ({ localId: "one", path, mime, fileSize: 99 }) as MomentsEditorMedia;

beforeEach(() => {
  // The reset also drops the mocks' results, so the answers have to be set again after it.
  vi.resetAllMocks();
  // One ticket serves both uploaders, each reading its own part. The addresses double as names by
  // which the video tests find their transfers.
  const doc = { uploadUrl: "image", headers: [], formFields: [{ name: "n", value: "v" }] };
  const vod = { putUrl: "video", headers: [], cover: { putUrl: "cover", headers: [] } };
  vi.mocked(createMomentsUploadTicket).mockResolvedValue({
    data: { ticket: "t", doc, vod },
  } as never);
  vi.mocked(confirmMomentsMedia).mockResolvedValue({ data: { mediaRef: "ref" } } as never);
});

describe("a picture", () => {
  const PNG = "\x89PNG\r\n\x1a\n";

  it.each([
    ["/a.jpg", PNG, "image/png", "moments.png"],
    ["/IMG_1.JPEG", "\xff\xd8\xff", "image/jpeg", "IMG_1.JPEG"],
  ])("%s is announced and named as its bytes say", async (path, bytes, type, fileName) => {
    write(path, bytes);
    vi.mocked(upload).mockResolvedValue(answer(200, " 123\n"));
    expect(await new MomentsImageUploader().upload(item(path, "image/jpeg"), () => {})).toBe("ref");
    expect(createMomentsUploadTicket).toHaveBeenCalledWith(
      expect.objectContaining({ mimeType: type, fileSize: bytes.length }),
    );
    // The order counts in this comparison: the ticket's form fields come first and the file last.
    expect(vi.mocked(upload).mock.calls[0]?.[0].body).toEqual([
      { name: "n", value: "v" },
      { name: "file", file: path, fileName, type },
    ]);
    expect(confirmMomentsMedia).toHaveBeenCalledWith({ ticket: "t", doc: { docId: "123" } });
  });

  // The first row has its id as a number, which isn't accepted in an envelope. The second has a
  // usable id in its body, but its status is no success.
  it.each([
    ["response_invalid", answer(200, '{"code":0,"data":{"id":123}}')],
    ["failed", answer(300, "123")],
    ["failed", new TransferFailure("network")],
    ["timeout", new TransferFailure("timeout")],
  ])("isn't confirmed after moments_doc_upload_%s", async (reason, end) => {
    write("/a.png", PNG);
    vi.mocked(upload).mockImplementation(async () =>
      end instanceof Error ? Promise.reject(end) : end,
    );
    await expect(new MomentsImageUploader().upload(item("/a.png", ""), () => {})).rejects.toThrow(
      `moments_doc_upload_${reason}`,
    );
    expect(confirmMomentsMedia).not.toHaveBeenCalled();
  });
});

describe("a video", () => {
  async function begin() {
    // Each transfer is kept by its address and stays pending until a test calls end with a status.
    const puts = new Map<string, UploadRequest & { end(status: number): void }>();
    vi.mocked(upload).mockImplementation(
      (request) =>
        new Promise((done) => puts.set(request.url, { ...request, end: (it) => done(answer(it)) })),
    );
    const progress: string[] = [];
    const ended = vi.fn();
    // Success and failure go to the same mock, so one check tells whether the upload is over and
    // with what.
    new MomentsVodUploader()
      .upload(item("/a.mp4", "video/mp4"), (value) => progress.push(value.toFixed(2)))
      .then(ended, ended);
    await vi.waitFor(() => expect(puts.size).toBe(2));
    return { video: puts.get("video"), cover: puts.get("cover"), progress, ended };
  }

  it("reports progress that never goes back", async () => {
    const { video, cover, progress, ended } = await begin();
    cover?.end(204);
    await settled();
    // The cover is done, so 50 of 100 gives 0.60. The following 10 of 100 would give 0.32 and must
    // not show up in the list.
    video?.onProgress?.(50, 100);
    video?.onProgress?.(10, 100);
    video?.end(200);
    await settled();
    expect(progress).toEqual(["0.03", "0.10", "0.25", "0.60", "0.95", "1.00"]);
    expect(ended).toHaveBeenCalledWith("ref");
  });

  // The cover fails first in both rows. Its error comes through when the video succeeds, but gives
  // way to the video's own error when that fails too.
  it.each([
    [200, "moments_vod_cover_upload_failed"],
    [300, "moments_vod_upload_failed"],
  ])("whose cover has failed still waits for its own transfer, %i", async (status, message) => {
    const { video, cover, ended } = await begin();
    cover?.end(500);
    await settled();
    expect(ended).not.toHaveBeenCalled();
    video?.end(status);
    await settled();
    expect(ended).toHaveBeenCalledWith(new Error(message));
    // The extracted cover must be gone after a failure as well.
    expect(await files.list("/cache/moments_dispatch")).toEqual([]);
  });
});
