import { inTurn } from "../async/inTurn";
import { refused } from "../log/failure";
import { imageTypeOf } from "../media/imageType";
import { files } from "../platform/files";
import { download, isSuccess } from "../platform/transfer";

const DOWNLOAD_TIMEOUT_MS = 45_000;
const KEPT_MS = 24 * 60 * 60 * 1000;

export const getMomentsCacheDirectory = (): string => `${files.cacheFolder()}/moments_dispatch`;

const isRemote = (source: string): boolean => /^https:\/\//i.test(source);
const withoutScheme = (path: string): string => path.replace(/^file:\/\//, "");

function extensionOf(mime: string): string {
  if (mime === "image/png") return "png";
  if (mime === "image/webp") return "webp";
  if (mime.startsWith("image/")) return "jpg";
  return mime === "video/quicktime" ? "mov" : "mp4";
}

/** A local copy of a picture or video: the file itself, a good cached copy, or a fresh download. */
export async function ensureMomentsLocalMedia(
  source: string,
  mediaKey: string,
  mime: string,
  expectedSize?: number,
  signal?: AbortSignal,
): Promise<string> {
  if (!isRemote(source)) return withoutScheme(source);
  const folder = getMomentsCacheDirectory();
  const target = `${folder}/${mediaKey.replace(/[^A-Za-z0-9_-]/g, "")}.${extensionOf(mime)}`;
  const expected = Number.isInteger(expectedSize) && Number(expectedSize) > 0 ? expectedSize : 0;
  return inTurn(target, async () => {
    await files.makeFolder(folder);
    const size = (await files.info(target))?.size;
    if (!size || (expected && size !== expected)) await fetchInto(target, source, expected, signal);
    return target;
  });
}

/** The file gets its final name only once it is complete. */
async function fetchInto(
  target: string,
  source: string,
  expected?: number,
  signal?: AbortSignal,
): Promise<void> {
  const part = `${target}.part`;
  await files.remove(target);
  try {
    const answer = await download({ url: source, to: part, timeout: DOWNLOAD_TIMEOUT_MS, signal });
    const failure = (place: string) => refused(place, new Error("moments_media_download_failed"));
    if (!isSuccess(answer)) throw failure(`status ${answer.status}`);
    const size = (await files.info(part))?.size;
    if (expected && size !== expected) throw failure(`size ${size}, not ${expected}`);
    if (!size) throw new Error("moments_media_download_empty");
    await files.move(part, target);
  } catch (error) {
    await files.remove(part).catch(() => {});
    throw error;
  }
}

/** A local copy of an image, with the type that its first bytes show; fails for other files. */
export async function prepareMomentsImageUpload(
  source: string,
  mediaKey: string,
  mime: string,
  expectedSize?: number,
): Promise<{ path: string; mime: string; fileSize: number }> {
  const path = await ensureMomentsLocalMedia(source, mediaKey, mime, expectedSize);
  const fileSize = (await files.info(path))?.size;
  if (!fileSize) throw new Error("moments_image_file_invalid");
  const sniffed = await imageTypeOf(path);
  if (!sniffed) {
    // The next try has to fetch it again; a file of the user's own is never touched.
    if (isRemote(source)) await removeMomentsCachedFile(path);
    throw new Error("moments_image_content_invalid");
  }
  return { path, mime: sniffed, fileSize };
}

/** Deletes a file of the Moments cache; any other path is left alone. */
export async function removeMomentsCachedFile(path: string): Promise<void> {
  const local = withoutScheme(path);
  if (!local.startsWith(`${getMomentsCacheDirectory()}/`)) return;
  await files.remove(local).catch(() => {});
}

/** Deletes what is older than a day. WeChat may still be reading the newer files. */
export async function removeOldMomentsFiles(now = Date.now()): Promise<void> {
  const paths = await files.list(getMomentsCacheDirectory()).catch(() => []);
  for (const path of paths) {
    const info = await files.info(path).catch(() => undefined);
    if (info && now - info.modified > KEPT_MS) await removeMomentsCachedFile(path);
  }
}
