import { Log2File } from "@/core/log/recorder";
import { sanitizeLogText } from "@/core/log/redact";
import { toast } from "@/core/look/toast";
import { toastFailure } from "@/core/look/toastFailure";
import { saveToAlbum } from "@/core/platform/album";
import { files } from "@/core/platform/files";
import { randomUUID } from "@/core/platform/random";
import { download, isSuccess } from "@/core/platform/transfer";
import { asText } from "@/core/reading/answer";
import { loginCount } from "@/core/storage/login";

const PNG_MARK = "data:image/png;base64,";
const TIMEOUT_MS = 60_000;

/**
 * Downloads a picture into a file of its own for as long as `use` needs it. A failure isn't shown:
 * the page shows the picture by the same address, so it is missing there too. A picture that comes
 * after another login is dropped.
 */
export async function withPicture(
  sent: unknown,
  use: (path: string) => Promise<unknown>,
): Promise<void> {
  const address = asText(sent);
  if (!address) return;
  const path = `${files.cacheFolder()}/relay-${randomUUID()}.jpg`;
  const login = loginCount();
  try {
    if ((await downloadFile(address, path)) && login === loginCount()) await use(path);
  } finally {
    await files.remove(path).catch(() => {});
  }
}

async function downloadFile(address: string, path: string): Promise<boolean> {
  try {
    const [, encoded] = address.split(PNG_MARK);
    if (encoded === undefined) {
      return isSuccess(await download({ url: address, to: path, timeout: TIMEOUT_MS }));
    }
    const writer = files.openWriter(path);
    writer.write(Uint8Array.from(atob(encoded), (sign) => sign.charCodeAt(0)));
    writer.close();
    return true;
  } catch (error) {
    const text = `应用市场分享图片下载错误${(error as Error).message}链接${address.slice(0, 500)}`;
    Log2File(sanitizeLogText(text));
    return false;
  }
}

export async function savePhoto(path: string): Promise<void> {
  try {
    await saveToAlbum(files.toUri(path));
    toast.show("图片已保存到相册");
  } catch (error) {
    toastFailure(error);
  }
}
