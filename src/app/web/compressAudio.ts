/*
 * Takes a picked recording through permission, a copy under a plain name, a size check and a
 * length measurement, then transcodes it to AAC where size or format calls for that. From the
 * copying on, each step works on the copy's path, so the picked file itself is neither changed nor
 * handed to the caller. A failed conversion isn't fatal: the copy is returned as it is. Undefined
 * means that the recording was refused or couldn't be read.
 */
import { requestMediaAudioPermission } from "@/component/permissions";
import { toast } from "@/core/look/toast";
import { audioSeconds } from "@/core/platform/audio";
import { deviceInfo } from "@/core/platform/device";
import { files } from "@/core/platform/files";
import { nativeModule } from "@/core/platform/nativeModule";
import type { PickedDocument } from "@/core/platform/types";

export interface CompressedAudio {
  path: string;
  /** The picked file's name, if it was converted on Android; otherwise empty. */
  name: string;
  /** Whole seconds. */
  duration: number | undefined;
}

const LARGEST_MB = 1024;
/** Above this, speech gets the lowest bit rate at which it is still clear. */
const LARGE_MB = 50;
const SPEECH_BITS_PER_SECOND = 32_000;
const SMALL_FORMATS = ["mp3", "m4a"];
/**
 * Longest wait for the recording's length; after it the length counts as unknown and the upload
 * goes on.
 */
const PROBE_MS = 10_000;

/** Converts a picked recording for upload if need be; undefined when it can't be sent. */
export async function compressAudio(picked: PickedDocument): Promise<CompressedAudio | undefined> {
  const isAndroid = deviceInfo().os === "android";
  if (isAndroid && !(await requestMediaAudioPermission())) return undefined;

  const path = await sanitizeFileName(files.toPath(picked.uri));
  const size = path === undefined ? undefined : await megabytes(path);
  // Compares with undefined because an empty file has size 0, which is not a missing file.
  if (!path || size === undefined) {
    toast.show("错误！请检查文件是否存在");
    return undefined;
  }
  if (size > LARGEST_MB) {
    toast.show("文件不得超过1G，请先压缩处理后再上传！", 3);
    return undefined;
  }

  const duration = await secondsOf(path);
  const unchanged = { path, name: "", duration };
  // The extension's case counts: a 5 MB "1.MP3" isn't in the list and gets converted, without a
  // set bit rate. A 50 MB "1.mp3" is returned unchanged.
  if (size <= LARGE_MB && SMALL_FORMATS.includes(extensionOf(path))) return unchanged;
  try {
    const converted = await convert(path, size > LARGE_MB ? SPEECH_BITS_PER_SECOND : undefined);
    return { path: converted, name: isAndroid ? picked.name : "", duration };
  } catch {
    return unchanged;
  }
}

const folderOf = (path: string): string => path.slice(0, path.lastIndexOf("/") + 1);

/** Without its "."; empty when the file's name has none. */
const extensionOf = (path: string): string =>
  /\.([^.]*)$/.exec(path.slice(folderOf(path).length))?.[1] ?? "";

/** Copies the file to a name that every tool accepts; undefined when that fails. */
export async function sanitizeFileName(path: string): Promise<string | undefined> {
  const extension = extensionOf(path);
  const copy = `${folderOf(path)}file_${Date.now()}${extension && `.${extension}`}`;
  try {
    await files.copy(path, copy);
    return copy;
  } catch {
    return undefined;
  }
}

async function megabytes(path: string): Promise<number | undefined> {
  const info = await files.info(path).catch(() => undefined);
  // Rounded to two decimals before the limits apply, so 50.004 MB counts as 50 and isn't large,
  // while 50.01 is.
  return info && Math.round((info.size / 1024 / 1024) * 100) / 100;
}

async function secondsOf(path: string): Promise<number | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  // Resolves instead of rejecting, so a probe that never answers gives an unknown length, not an
  // error.
  const silence = new Promise<undefined>((resolve) => {
    timer = setTimeout(resolve, PROBE_MS, undefined);
  });
  try {
    const seconds = await Promise.race([audioSeconds(files.toUri(path)), silence]);
    return seconds && Math.floor(seconds);
  } catch {
    return undefined;
  } finally {
    clearTimeout(timer);
  }
}

async function convert(path: string, bitsPerSecond: number | undefined): Promise<string> {
  const transcoder = nativeModule("AudioTranscoder");
  if (!transcoder?.toAac) throw new Error("This phone has no transcoder");
  const folder = folderOf(path);
  // For example, "file_17.wav" becomes "file_17_compressed.m4a" in the same folder.
  const name = path
    .slice(folder.length)
    .replace(/\.[^.]*$/, "")
    .replace(/\s/g, "");
  const converted = `${folder}${name}_compressed.m4a`;
  await transcoder.toAac(path, converted, bitsPerSecond);
  return converted;
}
