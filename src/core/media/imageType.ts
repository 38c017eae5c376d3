import { files } from "../platform/files";

const HEADER_LENGTH = 12;

export const IMAGE_ENDINGS = { "image/jpeg": "jpg", "image/png": "png", "image/webp": "webp" };

/** A local file's type by its first bytes; undefined unless it is one of these kinds of image. */
export async function imageTypeOf(path: string): Promise<keyof typeof IMAGE_ENDINGS | undefined> {
  const text = String.fromCharCode(...(await files.readStart(path, HEADER_LENGTH)));
  if (text.startsWith("\xff\xd8\xff")) return "image/jpeg";
  if (text.startsWith("\x89PNG\r\n\x1a\n")) return "image/png";
  return text.startsWith("RIFF") && text.startsWith("WEBP", 8) ? "image/webp" : undefined;
}
