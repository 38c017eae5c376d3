/*
 * Fetches a result file into the cache, compares it with what was announced and hands it to the
 * native opener. The announced size is checked before the download; type, name and real size
 * afterwards, from the headers and the stored file. The identity is tested again after each long
 * step, so a file isn't opened for a login that has ended. Failures leave as a
 * `QuillonQueryError`, after an attempt to remove the file.
 */
import { logFailure } from "@/core/log/failure";
import { files } from "@/core/platform/files";
import { nativeModule } from "@/core/platform/nativeModule";
import { download, type TransferAnswer } from "@/core/platform/transfer";
import { isRecord } from "@/core/reading/answer";
import { type Caller, queryHeaders, queryURL } from "./api";
import { newRequestId } from "./journal";
import { errorCodeIn, QuillonQueryError, type ResultFile } from "./protocol";

const LARGEST_FILE = 100 * 1024 * 1024;
/**
 * A refusal is read into memory as a whole, so a larger one is not opened for its code.
 */
const LARGEST_REFUSAL = 65536;

export const resourceFromLink = (link: string, resources: ResultFile[]): ResultFile | undefined =>
  resources.find(({ resourceRef }) => link === `wp-resource:${resourceRef}`);

/** The UTF-8 name in a Content-Disposition header, if it is a plain file name. */
export function responseFileName(disposition = ""): string | undefined {
  // The parameter has to start the header or follow a semicolon, so `xfilename*` doesn't match.
  // Without a match the name is empty and is turned down below.
  const encoded = /(?:^|;)\s*filename\*=UTF-8''([^;]*)/i.exec(disposition)?.[1] ?? "";
  let name: string;
  try {
    // Trimmed before decoding, so that an encoded space stays part of the name.
    name = decodeURIComponent(encoded.trim());
  } catch {
    return undefined;
  }
  // Covers control characters, both kinds of slash and the delete character.
  const isForbidden = (letter: string) => letter < " " || "/\\\x7f".includes(letter);
  const isPlain = !["", ".", ".."].includes(name) && ![...name].some(isForbidden);
  return isPlain && name.length <= 256 ? name : undefined;
}

/** Nothing of the server's file name gets into the path, except a known extension. */
function newCachePath(fileName: string): string {
  // `销售.XLSX` gives `xlsx`, and a name without a listed ending gives `bin`.
  const ending = /\.(xlsx|pdf|csv|docx|png|jpe?g)$/i.exec(fileName)?.[1]?.toLowerCase() ?? "bin";
  return `${files.cacheFolder()}/query_${newRequestId()}.${ending}`;
}

/**
 * Unreadable text or a body that isn't JSON gives undefined, and the caller then uses its general
 * code.
 */
async function refusalCode(path: string): Promise<string | undefined> {
  try {
    const envelope: unknown = JSON.parse(await files.readText(path));
    return isRecord(envelope) ? errorCodeIn(envelope.data) : undefined;
  } catch {
    return undefined;
  }
}

async function checkDownload(file: ResultFile, { status, headers }: TransferAnswer, path: string) {
  // `Application/JSON; charset=utf-8` becomes `application/json`.
  const type = headers["content-type"]?.split(";")[0]?.trim().toLowerCase();
  const stored = await files.info(path);
  if (!stored) throw new QuillonQueryError("RESOURCE_UNAVAILABLE");
  // JSON counts as a refusal whatever the status, and has to be handled before the comparison
  // below, which would report it as an invalid resource.
  if (type === "application/json") {
    const code = stored.size <= LARGEST_REFUSAL ? await refusalCode(path) : undefined;
    throw new QuillonQueryError(code ?? "RESOURCE_UNAVAILABLE");
  }
  // The name must equal the announced one exactly, including case, though it isn't used for the
  // path.
  const isAsAnnounced =
    status === 200 &&
    type === "application/octet-stream" &&
    responseFileName(headers["content-disposition"]) === file.fileName &&
    stored.size === file.sizeBytes;
  if (!isAsAnnounced) throw new QuillonQueryError("INVALID_RESOURCE");
}

/** Downloads a result file, checks it and opens it. If anything fails, no file is left. */
export async function openQueryResource(
  caller: Caller,
  file: ResultFile,
  isCurrent: () => boolean,
): Promise<void> {
  const requireCurrent = () => {
    if (!isCurrent()) throw new QuillonQueryError("IDENTITY_CHANGED");
  };
  requireCurrent();
  const { resourceRef, sizeBytes } = file;
  // Accepts whole numbers from 1 to 104857600, so `NaN` and fractions are refused as well.
  if (!resourceRef || !Number.isInteger(sizeBytes) || sizeBytes < 1 || sizeBytes > LARGEST_FILE) {
    throw new QuillonQueryError("INVALID_RESOURCE");
  }
  // Chosen outside the `try`, so that the `catch` knows which file to remove.
  const path = newCachePath(file.fileName);
  try {
    const answer = await download({
      url: queryURL(caller, "resource"),
      method: "POST",
      headers: queryHeaders(caller),
      body: JSON.stringify({ resourceRef }),
      to: path,
      timeout: 30_000,
      redirect: "manual",
    });
    requireCurrent();
    await checkDownload(file, answer, path);
    // Checking the file waits for the file system, and the login may have changed in that time.
    requireCurrent();
    const opener = nativeModule("FileShareModule");
    if (!opener?.openFile) throw new QuillonQueryError("FILE_OPENER_UNAVAILABLE");
    // After a successful opening the file stays in the cache.
    await opener.openFile(path, file.mimeType, "打开文件");
  } catch (error) {
    // A failed removal is ignored, so that it can't hide the error that led here.
    await files.remove(path).catch(() => {});
    // Errors with a code of their own keep it; others are logged, and the caller gets a general
    // one.
    if (error instanceof QuillonQueryError) throw error;
    logFailure("opening a result file", error);
    throw new QuillonQueryError("RESOURCE_UNAVAILABLE");
  }
}
