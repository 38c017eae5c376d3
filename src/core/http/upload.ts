import { nowUtils } from "../date/now";
import { deviceInfo } from "../platform/device";
import type { ResizeOptions } from "../platform/imageFit";
import type { FormPart } from "../platform/transfer";
import { settings } from "../settings/settings";
import { getFileNameFromPath } from "../text/url";
import type { Headers } from "./clientSettings";
import { queryText, withQuery } from "./encode";
import { jxFetch } from "./jxFetch";

const BINARY = "application/octet-stream";
const FORM = "multipart/form-data";
const PROGRESS_INTERVAL_MS = 250;
const RESIZE_PASSES = 3;
const TARGET_SIZE = 2 * 1024 * 1024;

export interface UploadOptions {
  /** For each attempt: milliseconds without a byte moving. */
  timeout?: number;
  /** Retries after the first attempt; by default or for 0, each address of a list is tried once. */
  repeatTimes?: number;
  /** Its "Content-Type" decides whether the file travels as a form or as the whole body. */
  httpHeader?: Headers;
  dataType?: "text" | "json";
  extraFormData?: Record<string, string>;
  uploadProgress?: (sent: number, total: number) => void;
  /** Gets a handle with each attempt; cancelling ends the whole upload. */
  cancelHandle?: (transfer: { cancel(): void }) => void;
}

/** Sends a local file to the first of the addresses that takes it. */
export async function uploadFile(
  url: string | readonly string[],
  path: string,
  options: UploadOptions = {},
): Promise<unknown> {
  const urls = typeof url === "string" ? [url] : [...(url ?? [])];
  if (!urls[0]) throw new Error("请设置url地址");
  if (!path) throw new Error("请设置文件路径");
  const localPath = path.replace(/^file:\/\//, "");
  const attempts = 1 + (options.repeatTimes || urls.length - 1);
  const controller = new AbortController();
  const { signal } = controller;
  for (let attempt = 1; ; attempt += 1) {
    options.cancelHandle?.({ cancel: () => controller.abort() });
    try {
      const target = urls[(attempt - 1) % urls.length] as string;
      return await transfer(target, localPath, options, signal);
    } catch (error) {
      if (attempt >= attempts || signal.aborted) throw error;
    }
  }
}

async function transfer(
  url: string,
  path: string,
  options: UploadOptions,
  signal: AbortSignal,
): Promise<unknown> {
  const { timeout = 60_000, httpHeader = { "Content-Type": BINARY }, uploadProgress } = options;
  const { upload } = await import("../platform/transfer");
  const { commonParams } = jxFetch.getRequestConfig();
  const address = encodeURI(url);
  const answer = await upload({
    url: commonParams ? withQuery(address, queryText(commonParams)) : address,
    headers: httpHeader,
    body: httpHeader["Content-Type"] === FORM ? formOf(path, options.extraFormData) : path,
    timeout,
    signal,
    progressInterval: PROGRESS_INTERVAL_MS,
    ...(uploadProgress && { onProgress: uploadProgress }),
  });
  if (answer.status !== 200) throw new Error(`上传文件失败:${path}`);
  return options.dataType === "text" ? answer.text : JSON.parse(answer.text);
}

function formOf(path: string, fields: Record<string, string> = {}): FormPart[] {
  const fileName = getFileNameFromPath(path);
  const extra = Object.entries(fields).map(([name, value]) => ({ name, value }));
  return [{ name: fileName, file: path, fileName, type: BINARY }, ...extra];
}

/**
 * Sends a photo as a form. With `compress` it is first shrunk to a JPEG: in up to three passes,
 * until it has at most 2 MiB.
 */
export async function uploadImage(
  url: string | readonly string[],
  path: string,
  options: UploadOptions = {},
  compress = false,
  resizeOptions: Partial<ResizeOptions> = {},
): Promise<unknown> {
  const image = compress ? await shrink(path, resizeOptions) : path;
  const form = { repeatTimes: 1, httpHeader: { "Content-Type": FORM } };
  return uploadFile(url, image, { ...form, ...options });
}

/** `quality` is a fraction, as the callers give it. */
async function shrink(path: string, options: Partial<ResizeOptions>): Promise<string> {
  const [{ resizeImage }, { files }] = await Promise.all([
    import("../platform/imageResize"),
    import("../platform/files"),
  ]);
  const { maxWidth = 1080, maxHeight = 1920, quality = 0.8 } = options;
  let image = path;
  for (let pass = 0; pass < RESIZE_PASSES; pass += 1) {
    image = await resizeImage(image, { maxWidth, maxHeight, quality: quality * 100 });
    if (((await files.info(image))?.size ?? 0) <= TARGET_SIZE) break;
  }
  return image;
}

/** Posts a tracking event in the background; a failure is ignored. */
export function doMd(fields: object, url = settings.trackingUrl): void {
  if (!url) return;
  const { appVersion, systemVersion } = deviceInfo();
  const event = {
    ...fields,
    event: "tarvo_front",
    datetime: nowUtils.currentTime(),
    type: "md",
    productVersion: appVersion,
    systemVersion,
  };
  const options = { repeatTimes: 0, httpHeader: { "Content-Type": "application/json" } };
  jxFetch.postFullUrl(url, event, options).catch(() => {});
}
