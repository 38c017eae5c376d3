/*
 * Sends a video and a cover taken from it to the two addresses of one ticket. The cover is
 * extracted before the ticket is requested, because the request announces its size. Both transfers
 * then run at the same time and feed one joined progress. The cover is a temporary file that goes
 * away on success and on failure alike.
 */
import { isSuccess, upload } from "@/core/platform/transfer";
import { ensureMomentsLocalMedia, removeMomentsCachedFile } from "@/core/share/momentsMedia";
import { createMomentsUploadTicket } from "../api";
import type { MomentsNameValue } from "../contract";
import type { MomentsEditorMedia } from "../editor/MomentsEditorModel";
import { extractMomentsVideoCover } from "../editor/videoCover";
import { headersOf, MediaUploader, type OnProgress } from "./MediaUploader";

const TIMEOUT_MS = 60_000;
const PROGRESS_INTERVAL_MS = 180;
/**
 * The video and cover entries are shares, the others are points on the scale. They have to add up:
 * 0.1 + 0.7 + 0.15 = 0.95.
 */
const PROGRESS = { fileReady: 0.03, coverReady: 0.1, video: 0.7, cover: 0.15, transferred: 0.95 };

async function uploadPut(
  path: string,
  target: { putUrl: string; headers: MomentsNameValue[] },
  onProgress: OnProgress,
  failure: string,
): Promise<void> {
  const answer = await upload({
    method: "PUT",
    url: target.putUrl,
    headers: headersOf(target.headers),
    body: path,
    timeout: TIMEOUT_MS,
    progressInterval: PROGRESS_INTERVAL_MS,
    onProgress: (sent, total) => {
      if (total > 0) onProgress(Math.min(1, sent / total));
    },
  }).catch((cause) => {
    // A timeout isn't told apart from other failures here, but the first error stays reachable as
    // the cause.
    throw new Error(failure, { cause });
  });
  if (!isSuccess(answer)) throw new Error(failure);
  // A transfer may end without having reported its last bytes, or any at all. Its share is filled
  // here, once the status is known to be good.
  onProgress(1);
}

/** Combines the progress of both transfers into one that never goes back. */
function joinedProgress(onProgress: OnProgress) {
  const done = { video: 0, cover: 0 };
  let reported = PROGRESS.coverReady;
  return (file: keyof typeof done) => (fraction: number) => {
    done[file] = fraction;
    const sum = PROGRESS.coverReady + PROGRESS.video * done.video + PROGRESS.cover * done.cover;
    const progress = Math.min(PROGRESS.transferred, sum);
    // With the cover done the sum is 0.1 + 0.15 = 0.25, and half of the video lifts it to 0.60. A
    // late report of 10% for the video would give 0.32 and is dropped.
    if (progress <= reported) return;
    reported = progress;
    onProgress(progress);
  };
}

export class MomentsVodUploader extends MediaUploader {
  protected async transfer(item: MomentsEditorMedia, onProgress: OnProgress) {
    const { localId, mime, fileSize, width, height, durationMs } = item;
    const video = await ensureMomentsLocalMedia(item.path, localId, mime, fileSize);
    onProgress(PROGRESS.fileReady);
    // This stays outside the try block: if it throws, there is no cover path to remove.
    const cover = await extractMomentsVideoCover(video, `${localId}_vod`);
    try {
      onProgress(PROGRESS.coverReady);
      const { data } = await createMomentsUploadTicket({
        kind: "VIDEO",
        mimeType: mime,
        fileSize,
        coverMimeType: "image/jpeg",
        coverFileSize: cover.fileSize,
        width,
        height,
        durationMs,
        clientUploadId: this.clientUploadId(localId),
      });
      if (!data?.vod) throw new Error("moments_vod_ticket_required");
      const progressOf = joinedProgress(onProgress);
      // Wait for both before throwing: a retry must not meet a transfer that is still running.
      const ends = await Promise.allSettled([
        uploadPut(video, data.vod, progressOf("video"), "moments_vod_upload_failed"),
        uploadPut(
          cover.path,
          data.vod.cover,
          progressOf("cover"),
          "moments_vod_cover_upload_failed",
        ),
      ]);
      // The video comes first in the list, so its error wins when both transfers have failed.
      for (const end of ends) if (end.status === "rejected") throw end.reason;
      return { ticket: data.ticket, vod: { uploadCompleted: true as const } };
    } finally {
      // Both transfers have settled by now, so the cover isn't deleted while it is being sent.
      await removeMomentsCachedFile(cover.path);
    }
  }
}
