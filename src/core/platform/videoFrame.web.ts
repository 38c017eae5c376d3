/*
 * Draws a video's first frame onto a canvas and writes it as a JPEG to `to`. Fails when the video
 * can't be loaded or the picture can't be encoded.
 */
import { files } from "./files.web";

export async function writeFirstFrame(video: string, to: string): Promise<void> {
  const player = Object.assign(document.createElement("video"), { muted: true, preload: "auto" });
  await new Promise((resolve, reject) => {
    // A loaded frame may not be drawable yet; after a seek it is.
    player.onloadeddata = () => {
      player.currentTime = 0;
    };
    player.onseeked = resolve;
    player.onerror = () => reject(new Error("视频无法读取"));
    // Set after the handlers, so that none of the events can be missed.
    player.src = files.toUri(video);
  });
  // The video's own size; a canvas is otherwise 300 by 150 and would crop the frame.
  const size = { width: player.videoWidth, height: player.videoHeight };
  const canvas = Object.assign(document.createElement("canvas"), size);
  canvas.getContext("2d")?.drawImage(player, 0, 0);
  const frame = await new Promise<Blob | null>((done) => canvas.toBlob(done, "image/jpeg", 0.95));
  // `toBlob` gives null when there is nothing to encode, as with a width of 0.
  if (!frame) throw new Error("视频无法读取");
  const writer = files.openWriter(to);
  writer.write(new Uint8Array(await frame.arrayBuffer()));
  writer.close();
}
