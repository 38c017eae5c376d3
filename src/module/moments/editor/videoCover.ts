/*
 * Makes the cover picture for a video that a post contains. It either returns a file with content
 * or removes the file and throws one fixed error with the cause attached.
 */
import { files } from "@/core/platform/files";
import { writeFirstFrame } from "@/core/platform/videoFrame";
import { getMomentsCacheDirectory, removeMomentsCachedFile } from "@/core/share/momentsMedia";

/** Writes a local video's first frame into the Moments cache, as a JPEG. */
export async function extractMomentsVideoCover(
  video: string,
  name: string,
): Promise<{ path: string; fileSize: number }> {
  const folder = getMomentsCacheDirectory();
  // "a/b 1" becomes "ab1_cover.jpg", and a name without usable characters "video_cover.jpg".
  const path = `${folder}/${name.replace(/[^A-Za-z0-9_-]/g, "") || "video"}_cover.jpg`;
  try {
    await files.makeFolder(folder);
    await files.remove(path);
    await writeFirstFrame(video, path);
    const fileSize = (await files.info(path))?.size;
    // Thrown inside the `try`, so an empty file is removed too.
    if (!fileSize) throw new Error("the cover is empty");
    return { path, fileSize };
  } catch (cause) {
    await removeMomentsCachedFile(path);
    throw new Error("moments_video_cover_failed", { cause });
  }
}
