/*
 * Draws numbered sample photos on a canvas, in place of a camera.
 */
import type { PickedImage } from "./types";

const SIZE = { width: 600, height: 800 };

let taken = 0;

/** A sample photo for the simulated phone; each has its own colour and number. */
export async function samplePhoto(): Promise<PickedImage> {
  taken += 1;
  const filename = `照片${taken}.jpg`;
  const canvas = Object.assign(document.createElement("canvas"), SIZE);
  const context = canvas.getContext("2d");
  if (context) {
    // Steps of 47 degrees keep neighbours apart: photo 1 has hue 47, photo 8 has 376 % 360 = 16.
    context.fillStyle = `hsl(${(taken * 47) % 360} 55% 62%)`;
    context.fillRect(0, 0, SIZE.width, SIZE.height);
    context.fillStyle = "#fff";
    context.font = "120px sans-serif";
    context.textAlign = "center";
    context.fillText(`照片${taken}`, SIZE.width / 2, SIZE.height / 2);
  }
  const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/jpeg"));
  // If the canvas yields nothing, the photo is an empty blob of size 0.
  const photo = content ?? new Blob();
  const path = URL.createObjectURL(photo);
  return { path, ...SIZE, mime: "image/jpeg", size: photo.size, filename };
}
