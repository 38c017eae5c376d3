import { deviceInfo } from "@/core/platform/device";
import { requestAndroidPermissions } from "@/core/platform/permissions";
import { randomUUID } from "@/core/platform/random";
import { failureText } from "@/core/reading/failureText";
import { prepareMomentsImageUpload, removeMomentsCachedFile } from "@/core/share/momentsMedia";
import { savePurchasedImages } from "@/core/share/momentsShare";
import { sha256Hex } from "@/core/text/sha256";
import { demandIdentity } from "../purchaseIdentity";

const LARGEST_IMAGE = 10 * 1024 * 1024;

export const IMAGE_NOT_SAVED = "图片保存失败，请重试";

export type SaveOutcome = { index: number } & (
  | { status: "SAVED" }
  | { status: "FAILED"; message: string }
);

/**
 * Puts a product's pictures into the album, one at a time, so that a bad one fails alone.
 * `scopeKey` keeps the downloads of different saves apart in the cache.
 */
export async function savePurchasedProductImages(
  imageUrls: readonly string[],
  scopeKey: string,
  isCurrent: () => boolean,
  indices: readonly number[] = imageUrls.map((_url, index) => index),
): Promise<SaveOutcome[]> {
  demandIdentity(isCurrent());
  await demandAlbum();
  const outcomes: SaveOutcome[] = [];
  for (const index of new Set(indices)) {
    if (!isCurrent()) throw new Error("当前身份已变化，图片保存已停止");
    const url = imageUrls[index] ?? "";
    try {
      await saveImage(url, sha256Hex(JSON.stringify([scopeKey, index, url])), isCurrent);
      outcomes.push({ index, status: "SAVED" });
    } catch (error) {
      outcomes.push({ index, status: "FAILED", message: failureText(error, IMAGE_NOT_SAVED) });
    }
  }
  return outcomes;
}

/**
 * From Android 10 on, an app needs no permission to add to the album. Before that, the user is
 * asked only if the permission isn't granted yet.
 */
async function demandAlbum(): Promise<void> {
  const { os, apiLevel } = deviceInfo();
  if (os !== "android") throw new Error("当前设备暂不支持保存图片");
  if (apiLevel < 23 || apiLevel > 28) return;
  const [answer] = await requestAndroidPermissions(["WRITE_EXTERNAL_STORAGE"]);
  if (answer !== "granted") throw new Error("请允许相册存储权限后重试");
}

async function saveImage(url: string, cacheKey: string, isCurrent: () => boolean): Promise<void> {
  // The cache would take any other address for a file on this phone.
  if (!/^https:\/\//i.test(url)) throw new Error("商品图片地址不可用");
  const { path, mime, fileSize } = await prepareMomentsImageUpload(url, cacheKey, "image/jpeg");
  try {
    if (fileSize > LARGEST_IMAGE) throw new Error("图片超过10MB，请单独处理");
    if (!isCurrent()) throw new Error("当前身份已变化");
    const { savedCount } = await savePurchasedImages({
      clientEventId: randomUUID(),
      materialType: "IMAGES",
      content: "",
      mediaPaths: [path],
      mimeTypes: [mime],
    });
    if (savedCount === 0) throw new Error("保存失败，请重试");
  } finally {
    await removeMomentsCachedFile(path);
  }
}
