import type { PickedVideo } from "./types";

/** A video of the simulated phone: a shirt that turns for two seconds. */
export async function sampleVideo(): Promise<PickedVideo> {
  const answer = await fetch(new URL("../../resource/samples/video.mp4", import.meta.url));
  const video = await answer.blob();
  return {
    path: URL.createObjectURL(video),
    width: 320,
    height: 180,
    durationMs: 1941,
    mime: "video/mp4",
    size: video.size,
    filename: "视频.mp4",
  };
}
