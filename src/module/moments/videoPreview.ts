import { useEffect, useRef, useState } from "react";
import { systemAlert } from "@/component/alert/AppAlert";
import { logFailure } from "@/core/log/failure";
import { nativeModule } from "@/core/platform/nativeModule";
import { ensureMomentsLocalMedia } from "@/core/share/momentsMedia";

interface Video {
  /** An https address or a local path. */
  source: string;
  localId: string;
  mime: string;
  fileSize: number;
}

/** Hands a local copy of the video to the work phone's player, if it is still wanted by then. */
async function openMomentsVideoPreview(video: Video, isWanted: () => boolean): Promise<void> {
  const { source, localId, mime, fileSize } = video;
  const path = await ensureMomentsLocalMedia(source, localId, mime, fileSize);
  if (!isWanted()) return;
  const player = nativeModule("MomentsVideoPreviewModule");
  if (!player?.open) throw new Error("moments_video_preview_unavailable");
  if ((await player.open(path, mime)) !== true)
    throw new Error("moments_video_preview_open_failed");
}

/** Opens one video at a time; `openingId` names the one that is being fetched for the player. */
export function useVideoPreview(failureMessage: string) {
  const [openingId, setOpeningId] = useState<string>();
  // A second press can come before the first has re-rendered anything.
  const isOpening = useRef(false);
  // A download can take minutes: its end must not interrupt somebody who has gone elsewhere.
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  async function open(video: Video): Promise<void> {
    if (isOpening.current) return;
    isOpening.current = true;
    setOpeningId(video.localId);
    try {
      await openMomentsVideoPreview(video, () => isShown.current);
    } catch (error) {
      logFailure("moments video", error);
      if (isShown.current) systemAlert("无法播放视频", failureMessage);
    }
    isOpening.current = false;
    setOpeningId(undefined);
  }

  return { openingId, open };
}
