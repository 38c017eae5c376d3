/*
 * Downloads a customer's statement as a PDF and returns where it lies. The request is checked
 * first, then the address and the folder are prepared, and the answer is received under a
 * temporary name. Only a real PDF gets its readable name; otherwise the file is deleted and an
 * `ArrearsBillPdfError` is thrown.
 */
import { jxFetch } from "@/core/http/jxFetch";
import { files } from "@/core/platform/files";
import { download } from "@/core/platform/transfer";
import { isPositiveWhole } from "@/core/reading/answer";
import { BUSINESS_ERROR_CODE } from "@/session/businessError";
import type { R1DataRoute } from "@/session/capability";
import { CommonStore } from "@/session/commonStore";
import {
  ArrearsBillPdfError,
  EXPORT_FAILED,
  parseArrearsBillPdfErrorPayload,
} from "./ArrearsBillPdfError";
import {
  billFileName,
  getArrearsBillDirectory,
  removeArrearsBillFileSilently,
  renameBillFile,
} from "./billFiles";

export const PDF = "application/pdf";
const JSON_TYPE = "application/json";
const TIMEOUT_MS = 60_000;
/** Statements are usually larger: a smaller one comes with a warning, which no screen shows. */
const USUAL_LEAST_BYTES = 148_480;

interface BillRequest {
  customerId: string;
  /** The customer's id in Mivra. */
  legacyDwid?: number | undefined;
  /**
   * Decides which customer id is required and how the body's fields are named.
   */
  dataRoute: R1DataRoute;
  prodate1: string;
  prodate2: string;
  shopId?: string | undefined;
  clientName: string;
  /** Ends the download. */
  signal: AbortSignal;
}

interface BillFile {
  path: string;
  /** Bytes; -1 when the phone doesn't tell. */
  size: number;
  sizeWarning?: string;
}

/**
 * Throws before anything is sent when a needed value is missing. Customer 40001 in shop 5001
 * becomes `dwid: 40001, shopId: "5001"` on the legacy route, and `customerIdText: "40001",
 * shopIdText: "5001"` on the other.
 */
export function buildArrearsBillRequestBody(request: BillRequest) {
  const { customerId, legacyDwid: dwid, dataRoute, prodate1, prodate2, shopId } = request;
  const missing = (what: string) =>
    new ArrearsBillPdfError("missing_param", `缺少${what}，无法导出对账单`);
  const isLegacy = dataRoute === "LEGACY_MVR";
  if (!customerId || dataRoute === "HIDDEN") throw missing("客户标识");
  if (isLegacy && !isPositiveWhole(dwid)) throw missing("Mivra客户标识");
  if (!prodate1 || !prodate2) throw missing("对账周期");
  // Spreading an undefined or empty shop id adds nothing, so the field is then left out
  // altogether.
  return isLegacy
    ? { dwid, prodate1, prodate2, ...(shopId && { shopId }) }
    : { customerIdText: customerId, prodate1, prodate2, ...(shopId && { shopIdText: shopId }) };
}

/** Fetches a statement into a file with a readable name. After a failure there is no file. */
export async function downloadArrearsBillPdfBff(request: BillRequest): Promise<BillFile> {
  const body = JSON.stringify(buildArrearsBillRequestBody(request));
  const url = billAddress();
  const folder = await billFolder();
  // A temporary name leaves an earlier statement with the readable name untouched until this
  // download has succeeded.
  const received = `${folder}/bill_${Date.now()}.pdf`;
  try {
    await receivePdf(url, body, received, request.signal);
  } catch (error) {
    // The download writes any answer to this path, so a refusal or an error page has to be deleted
    // as well.
    await removeArrearsBillFileSilently(received);
    if (error instanceof ArrearsBillPdfError) throw error;
    // Without its cause, which can name the address and so the session.
    throw new ArrearsBillPdfError("download_failed", EXPORT_FAILED);
  }
  const name = billFileName(request.clientName, request.prodate1, request.prodate2);
  // The path can still be the temporary one if the move fails, so use `path` from here on, not
  // `name`.
  const path = await renameBillFile(received, `${folder}/${name}`);
  const size = (await files.info(path).catch(() => undefined))?.size ?? -1;
  // An unknown size, -1, gives no warning. A file of 100,000 bytes does.
  if (size < 0 || size >= USUAL_LEAST_BYTES) return { path, size };
  return { path, size, sizeWarning: "对账单文件异常偏小，可能不是有效账单，分享前请先打开确认" };
}

/** On the server that the login was routed to: no other one may see its session. */
function billAddress(): string {
  const sessionId = CommonStore.user?.sessionId;
  if (!sessionId) {
    throw new ArrearsBillPdfError("session_invalid", "登录已失效，请在客户工作机管理端重新登录", {
      errorCode: BUSINESS_ERROR_CODE.BUSINESS_SESSION_INVALID,
    });
  }
  // One closing slash is dropped, since the path that follows begins with its own.
  const server = jxFetch.getRequestConfig().baseURL.replace(/\/$/, "");
  return `${server}/api/workphone/arrears/bill-pdf?sessionId=${encodeURIComponent(sessionId)}`;
}

async function billFolder(): Promise<string> {
  const noStorage = new ArrearsBillPdfError("download_failed", "设备存储不可用，无法导出对账单");
  const folder = getArrearsBillDirectory();
  if (!folder) throw noStorage;
  await files.makeFolder(folder).catch(() => Promise.reject(noStorage));
  return folder;
}

/**
 * Returns only for status 200 with a PDF type. The body is in the file by then, so a refusal has
 * to be read back from there.
 */
async function receivePdf(url: string, body: string, to: string, signal: AbortSignal) {
  const { status, headers } = await download({
    url,
    method: "POST",
    headers: { "Content-Type": JSON_TYPE },
    body,
    to,
    timeout: TIMEOUT_MS,
    signal,
  });
  // Drops parameters and case: "APPLICATION/PDF; version=1.7" becomes "application/pdf".
  const type = headers["content-type"]?.split(";")[0]?.trim().toLowerCase();
  if (status === 200 && type === PDF) return;
  // A refusal comes with status 200 too, so the type is what tells it from a statement.
  if (status === 200 && type === JSON_TYPE) {
    throw parseArrearsBillPdfErrorPayload(await files.readText(to).catch(() => ""), status);
  }
  throw new ArrearsBillPdfError("download_failed", EXPORT_FAILED, { status });
}
