import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import { files } from "./files";
import { fittedSize, type ResizeOptions } from "./imageFit";

/** Fits a picture into a frame and writes it as a JPEG file of its own; gives that file's path. */
export async function resizeImage(path: string, options: ResizeOptions): Promise<string> {
  const context = ImageManipulator.manipulate(files.toUri(path));
  const original = await context.renderAsync();
  const image = await context.resize(fittedSize(original, options)).renderAsync();
  const saved = await image.saveAsync({
    format: SaveFormat.JPEG,
    compress: options.quality / 100,
  });
  return files.toPath(saved.uri);
}
