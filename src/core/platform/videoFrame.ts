import { getThumbnailAsync } from "expo-video-thumbnails";
import { files } from "./files";

/** Writes the first frame of a local video as a JPEG. */
export async function writeFirstFrame(video: string, to: string): Promise<void> {
  const { uri } = await getThumbnailAsync(files.toUri(video), { time: 0, quality: 0.95 });
  await files.move(uri, to);
}
