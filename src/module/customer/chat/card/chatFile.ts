/*
 * Downloads a chat file into the cache folder and hands it to the native opener. The id alone
 * names the file and the message's name adds just its extension, so two spellings of an id share a
 * path. Callers that ask for the same path at the same time share one promise, and with it one
 * download, one opening and one failure.
 */
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { files } from "@/core/platform/files";
import { nativeModule } from "@/core/platform/nativeModule";
import { download } from "@/core/platform/transfer";
import { loginCount } from "@/core/storage/login";
import { canonicalDocId, chatFileExtension } from "./safeValues";

const OFFICE = "application/vnd.openxmlformats-officedocument";

const MIME_TYPES = new Map([
  ["pdf", "application/pdf"],
  ["txt", "text/plain"],
  ["csv", "text/csv"],
  ["json", "application/json"],
  ["doc", "application/msword"],
  ["docx", `${OFFICE}.wordprocessingml.document`],
  ["xls", "application/vnd.ms-excel"],
  ["xlsx", `${OFFICE}.spreadsheetml.sheet`],
  ["ppt", "application/vnd.ms-powerpoint"],
  ["pptx", `${OFFICE}.presentationml.presentation`],
  ["zip", "application/zip"],
  ["rar", "application/vnd.rar"],
  ["7z", "application/x-7z-compressed"],
]);

/**
 * `报价.PDF` gives `application/pdf`. An unlisted extension, no extension or a name that is no
 * string gives the general binary type.
 */
export const chatFileMimeType = (fileName: unknown): string =>
  MIME_TYPES.get(chatFileExtension(fileName)) ?? "application/octet-stream";

const DOWNLOAD_MS = 30_000;

/** By path. Two cards can name one document, and two downloads into one file would spoil it. */
const underWay = new Map<string, Promise<void>>();

/** Fetches a file of a chat into the cache and lets the phone offer the apps that can open it. */
export async function downloadAndOpenChatFile(docId: unknown, fileName: unknown): Promise<void> {
  const id = canonicalDocId(docId);
  if (!id) throw new Error("invalid_doc_id");
  const url = getHttpImgUrl(id);
  const folder = files.cacheFolder();
  if (!url || !folder) throw new Error("file_unavailable");
  const extension = chatFileExtension(fileName);
  // Id `00123` with `报价.PDF` ends in `chat_123.pdf`; without an extension the dot goes too,
  // leaving `chat_123`.
  const path = `${folder}/chat_${id}${extension && `.${extension}`}`;

  // Nothing waits between this lookup and the `set` below, so two calls can't both start. The
  // entry goes on success and on failure alike, so a later press downloads anew.
  const opening =
    underWay.get(path) ??
    fetchAndOpen(url, path, chatFileMimeType(fileName)).finally(() => underWay.delete(path));
  underWay.set(path, opening);
  await opening;
}

async function fetchAndOpen(url: string, path: string, mimeType: string): Promise<void> {
  const login = loginCount();
  try {
    const { status } = await download({ url, to: path, timeout: DOWNLOAD_MS });
    if (status !== 200) throw new Error(`download_status_${status}`);
    if (!(await files.info(path))?.size) throw new Error("empty_file");
    // Checked after the download and before the opener, so that a file fetched under one login
    // isn't opened under the next.
    if (login !== loginCount()) throw new Error("login_changed");
    const opener = nativeModule("FileShareModule");
    if (!opener?.openFile) throw new Error("file_opener_missing");
    await opener.openFile(path, mimeType, "打开文件");
  } catch (error) {
    // Also reached when the opener fails. An error from the removal is swallowed, so the caller
    // gets the one that mattered. After a success the file stays, as another app may still be
    // reading it.
    await files.remove(path).catch(() => {});
    throw error;
  }
}
