/*
 * Checks the handling of recordings and pictures against a simulated phone, whose native calls are
 * recorded in `workPhone.calls` and whose answers a test can replace. Recordings are empty files
 * with a made-up size, so the limits can be tried without writing gigabytes. Pictures come from a
 * local HTTP server or a data URL, and are followed until their temporary files are gone. The
 * recorded calls are emptied before each recording test, because the expectations there cover the
 * whole list of conversions.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { installLogGlobals } from "@/core/log/recorder";
import { toast } from "@/core/look/toast";
import { files } from "@/core/platform/files.web";
import { workPhone } from "@/core/platform/workPhone.web";
import { raiseLoginCount } from "@/core/storage/login";
import { cut, json, serve } from "@/testing/httpServer";
import { compressAudio } from "./compressAudio";
import { savePhoto, withPicture } from "./pictures";

// Node.js can't measure a recording.
vi.mock("@/core/platform/audio", () => ({ audioSeconds: async () => 61.9 }));

const MB = 1024 * 1024;

describe("a picked recording", () => {
  // Taken before the spy replaces it: the mock calls this one, and would otherwise call itself
  // without end.
  const { info } = files;
  let size = 0;
  // Opening and closing a writer leaves an empty file; `size` is what `files.info` will report for
  // it from now on.
  const write = (uri: string, bytes: number) => {
    files.openWriter(uri).close();
    size = bytes;
    return { uri, name: "客户 录音" };
  };
  // The third argument of `toAac` is the bit rate, so an empty list means that no conversion was
  // tried, and [undefined] that one ran without a set rate.
  const conversions = () =>
    workPhone.calls.filter(({ method }) => method === "toAac").map(({ args }) => args[2]);
  beforeEach(() => {
    workPhone.calls.length = 0;
    // A file that doesn't exist still gives undefined, which the test of the missing recording
    // needs.
    vi.spyOn(files, "info").mockImplementation(async (path) => {
      const found = await info(path);
      return found && { ...found, size };
    });
    return () => vi.restoreAllMocks();
  });

  // The rows sit on the limits: 50 MB stays an mp3, 50.01 MB is converted at the speech rate, and
  // 1024 MB is still accepted. The folders "a.b" and "a b.c" show that a dot or space there is
  // neither taken for an extension nor removed.
  it.each([
    ["/cache/a.b/1.mp3", 50, [], /^\/cache\/a\.b\/file_\d+\.mp3$/, ""],
    ["/cache/1.m4a", 50.01, [32_000], /^\/cache\/file_\d+_compressed\.m4a$/, "客户 录音"],
    ["/cache/1.MP3", 5, [undefined], /_compressed\.m4a$/, "客户 录音"],
    ["/cache/a b.c/1", 1024, [32_000], /^\/cache\/a b\.c\/file_\d+_compressed\.m4a$/, "客户 录音"],
  ])("%s of %d MB", async (uri, size, bitRates, path, name) => {
    const audio = await compressAudio(write(uri, size * MB));
    expect(audio).toEqual({ path: expect.stringMatching(path), name, duration: 61 });
    expect(conversions()).toEqual(bitRates);
  });

  it("is uploaded unchanged when the phone can't convert it", async () => {
    const transcoder = new Error("no codec");
    workPhone.answer("AudioTranscoder", "toAac", transcoder);
    const unchanged = { path: expect.stringMatching(/file_\d+\.wav$/), name: "", duration: 61 };
    expect(await compressAudio(write("/cache/1.wav", MB))).toEqual(unchanged);
    // First the transcoder fails, then it is absent altogether; both end in the same fallback.
    workPhone.remove("AudioTranscoder");
    expect(await compressAudio(write("/cache/1.wav", MB))).toEqual(unchanged);
  });

  it("is refused when it is too large or has gone", async () => {
    expect(await compressAudio(write("/cache/1.wav", 1024.01 * MB))).toBeUndefined();
    expect(toast.current?.text).toBe("文件不得超过1G，请先压缩处理后再上传！");
    expect(await compressAudio({ uri: "/cache/none.wav", name: "" })).toBeUndefined();
    expect(toast.current?.text).toBe("错误！请检查文件是否存在");
  });
});

describe("a page's picture", () => {
  it("lies in a file of its own until it has been used", async () => {
    const server = await serve(json({ n: 1 }), json({ n: 2 }));
    const paths: string[] = [];
    const use = async (path: string) => {
      paths.push(path);
      // Holds each picture until both are in use, so the two files must exist at the same time.
      // Were the calls to run one after the other, this would time out.
      await vi.waitFor(() => expect(paths).toHaveLength(2));
      return files.readText(path);
    };
    await Promise.all([withPicture(`${server.url}/a`, use), withPicture(`${server.url}/b`, use)]);
    expect(new Set(paths).size).toBe(2);
    for (const path of paths) expect(await files.info(path)).toBeUndefined();
  });

  it("can come inside a data URL; an error page isn't taken for a picture", async () => {
    const read = vi.fn(async (path: string) => expect(await files.readText(path)).toBe("PNG"));
    await withPicture(`data:image/png;base64,${btoa("PNG")}`, read);
    expect(read).toHaveBeenCalledOnce();

    const server = await serve(json("not found", 404));
    const use = vi.fn();
    await withPicture(`${server.url}/gone.png`, use);
    // "%" isn't base64, so decoding throws and counts as a failed download.
    await withPicture("data:image/png;base64,%", use);
    await withPicture(undefined, use);
    expect(use).not.toHaveBeenCalled();
  });

  it("isn't used if another login has begun meanwhile", async () => {
    const server = await serve(json({}));
    const use = vi.fn();
    const fetching = withPicture(`${server.url}/a`, use);
    // `withPicture` has already noted the login count, since it runs up to its first await as soon
    // as it is called. The count therefore changes between the note and the comparison.
    raiseLoginCount();
    await fetching;
    expect(use).not.toHaveBeenCalled();
  });

  it("that can't be fetched is logged without the secrets of its address", async () => {
    installLogGlobals();
    const server = await serve(cut);
    await withPicture(`${server.url}/a.png?token=t-1`, vi.fn());
    expect(workPhone.calls.at(-1)?.args[1]).toContain(`链接${server.url}/a.png?token=***`);
  });

  it("goes to the album, or the phone says why not", async () => {
    await savePhoto("/cache/a.jpg");
    expect(toast.current?.text).toBe("图片已保存到相册");
    workPhone.answer("Album", "save", new Error("相册已满"));
    await savePhoto("/cache/a.jpg");
    expect(toast.current?.text).toBe("相册已满");
  });
});
