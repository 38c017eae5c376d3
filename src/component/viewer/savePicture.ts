import { saveToAlbum } from "@/core/platform/album";
import { files } from "@/core/platform/files";
import { download } from "@/core/platform/transfer";

const TIMEOUT_MS = 60_000;

/** Saves a picture from the web to the phone's album; false if the server doesn't deliver it. */
export async function savePicture(
  url: string,
  needs = { download, saveToAlbum },
): Promise<boolean> {
  const path = `${files.cacheFolder()}/${Date.now()}.jpg`;
  try {
    const { status } = await needs.download({ url, to: path, timeout: TIMEOUT_MS });
    if (status !== 200) return false;
    await needs.saveToAlbum(files.toUri(path));
    return true;
  } finally {
    await files.remove(path).catch(() => {});
  }
}
