import { files } from "@/core/platform/files";
import { imagePicker } from "@/core/platform/imagePicker";
import { randomUUID } from "@/core/platform/random";
import type { PickedVideo } from "@/core/platform/types";
import { isRecord } from "@/core/reading/answer";
import { extractMomentsVideoCover } from "./videoCover";

const PHOTO_QUALITY = 0.86;
const CANCEL_CODES: unknown[] = ["E_PICKER_CANCELLED", "E_PICKER_CANCEL"];

export type MediaSource = "CAMERA" | "LIBRARY";

export interface PickedMomentsMedia {
  /** A local file, or the https address of a picture or video copied from a material. */
  path: string;
  /** The address of what the editor shows; empty for a video without a cover. */
  preview: string;
  mime: string;
  fileSize: number;
  width?: number;
  height?: number;
  durationMs?: number;
}

const isCancellation = (error: unknown): boolean =>
  isRecord(error) && (CANCEL_CODES.includes(error.code) || /cancel/i.test(String(error.message)));

/** The server takes whole numbers only. */
const measure = (value: number | undefined) => (value && value > 0 ? Math.ceil(value) : undefined);

function describe({ path, mime, size, ...picked }: PickedVideo): PickedMomentsMedia {
  return {
    path: files.toPath(path),
    preview: files.toUri(path),
    mime: mime || "application/octet-stream",
    fileSize: size ?? 0,
    width: measure(picked.width),
    height: measure(picked.height),
    durationMs: measure(picked.durationMs),
  };
}

async function firstOf(picking: Promise<PickedVideo[]>, most: number) {
  try {
    const picked = (await picking).slice(0, most);
    return picked.filter(({ path }) => path).map(describe);
  } catch (error) {
    if (isCancellation(error)) return [];
    throw error;
  }
}

/** Returns an empty list if the user cancels. */
export function pickMomentsImages(source: MediaSource, limit: number) {
  const most = Math.max(1, limit);
  const picking =
    source === "CAMERA"
      ? imagePicker.takePhoto(PHOTO_QUALITY)
      : imagePicker.pickPhotos(most, PHOTO_QUALITY);
  return firstOf(picking, most);
}

export async function pickMomentsVideo(source: MediaSource): Promise<PickedMomentsMedia[]> {
  const picking = source === "CAMERA" ? imagePicker.takeVideo() : imagePicker.pickVideo();
  const [video] = await firstOf(picking, 1);
  if (!video) return [];
  // Image caches go by the file's name, and would show the previous video's cover.
  const name = `picker_video_preview_${randomUUID()}`;
  const cover = await extractMomentsVideoCover(video.path, name).catch(() => undefined);
  return [{ ...video, preview: cover ? files.toUri(cover.path) : "" }];
}
