/*
 * Scales a picture on a canvas and writes it as a new JPEG in the cache folder.
 */
import { files } from "./files.web";
import { fittedSize, type ResizeOptions } from "./imageFit";

let made = 0;

export async function resizeImage(path: string, options: ResizeOptions): Promise<string> {
  const picture = new Image();
  picture.src = files.toUri(path);
  // The natural size is known only after decoding; a picture that can't be decoded rejects here.
  await picture.decode();
  const original = { width: picture.naturalWidth, height: picture.naturalHeight };
  const { width, height } = fittedSize(original, options);
  const canvas = Object.assign(document.createElement("canvas"), { width, height });
  canvas.getContext("2d")?.drawImage(picture, 0, 0, width, height);
  const content = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, "image/jpeg", options.quality / 100),
  );
  if (!content) throw new Error("图片处理失败");
  // Number and path are taken without an await between them, so parallel calls get different
  // files.
  made += 1;
  const resized = `${files.cacheFolder()}/resized-${made}.jpg`;
  const writer = files.openWriter(resized);
  writer.write(new Uint8Array(await content.arrayBuffer()));
  writer.close();
  return resized;
}
