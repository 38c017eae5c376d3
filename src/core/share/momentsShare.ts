/*
 * Passes share requests to the phone's native module and checks what comes back before the app
 * relies on it. Questions about the phone, such as its capabilities or opening WeChat, fall back
 * to false when the module is absent or fails; shares and album saves throw instead. A share is
 * answered once by its promise, and a later event may report how it ended, matched to the request
 * by `clientEventId`.
 */
import { logFailure } from "../log/failure";
import { nativeModule, onNativeEvent } from "../platform/nativeModule";
import { isCount } from "../reading/answer";
import {
  type MomentsMaterialType,
  type MomentsShareResult,
  type MomentsShareRoute,
  SHARE_RESULTS,
  SHARE_ROUTES,
} from "./momentsEnums";

export interface MomentsNativeCapabilities {
  wechatInstalled: boolean;
  directTimeline: boolean;
  openSdk: boolean;
  systemChooser: boolean;
  materialPack: boolean;
  /**
   * Absent, rather than empty, when the phone gives no version.
   */
  wechatVersion?: string;
}

export interface MomentsNativeShareRequest {
  /** A fresh UUID for each share; the callback event names it. */
  clientEventId: string;
  materialType: MomentsMaterialType;
  content: string;
  /** Local files, without "file://". */
  mediaPaths: string[];
  /** One for each path. */
  mimeTypes: string[];
}

export interface MomentsNativeShareAnswer {
  route: MomentsShareRoute;
  result: MomentsShareResult;
  fallbackUsed: boolean;
  /**
   * Left out when the phone sends something that isn't a count.
   */
  preparedMediaCount?: number;
  errorCode?: string;
}

export interface MomentsAlbumAnswer {
  /** One for each requested path, by its index. */
  items: { index: number; status: "SAVED" | "FAILED" }[];
  /**
   * Has to equal the number of items with the status "SAVED", or the whole answer is refused.
   */
  savedCount: number;
}

export interface MomentsShareCallback {
  clientEventId: string;
  result: "HANDOFF_CALLBACK_OK" | "CANCELLED" | "FAILED_RECOVERABLE";
}

/**
 * Narrower than `SHARE_RESULTS`. Typed as unknown so that `includes` accepts a value that hasn't
 * been checked yet.
 */
const CALLBACK_RESULTS: readonly unknown[] = [
  "HANDOFF_CALLBACK_OK",
  "CANCELLED",
  "FAILED_RECOVERABLE",
];

/**
 * Keeps the field names of a type but makes each value unknown and optional, so the compiler
 * demands a check before use.
 */
type Unchecked<T> = { [K in keyof T]?: unknown };

/**
 * Looked up at each call, not once at loading, so a module that is absent fails the call and not
 * the import.
 */
const native = () => nativeModule("MomentsShareModule");

/** What the phone can do; all false if it can't be asked. */
export async function getMomentsNativeCapabilities(): Promise<MomentsNativeCapabilities> {
  let answer: Unchecked<MomentsNativeCapabilities> | null | undefined;
  try {
    answer = (await native()?.getCapabilities?.()) as typeof answer;
  } catch {
    // Nothing is available then.
  }
  const version = answer?.wechatVersion;
  // Compares with `true` exactly: "true" or 1 from the native side counts as false, and so does a
  // missing answer.
  return {
    wechatInstalled: answer?.wechatInstalled === true,
    directTimeline: answer?.directTimeline === true,
    openSdk: answer?.openSdk === true,
    systemChooser: answer?.systemChooser === true,
    materialPack: answer?.materialPack === true,
    ...(typeof version === "string" && version && { wechatVersion: version }),
  };
}

type ShareOperation =
  "shareDirectTimeline" | "shareOpenSdk" | "shareSystemChooser" | "prepareMaterialPack";

/**
 * Makes one exported function for each native operation. The operation is looked up when the share
 * starts, so a phone that lacks only one of them still offers the others.
 */
const share =
  (operation: ShareOperation) =>
  async (request: MomentsNativeShareRequest): Promise<MomentsNativeShareAnswer> => {
    const call = native()?.[operation];
    if (!call) throw new Error("moments_native_share_unavailable");
    return shareAnswer(await call(request));
  };

export const shareMomentsDirectTimeline = share("shareDirectTimeline");
export const shareMomentsOpenSdk = share("shareOpenSdk");
export const shareMomentsSystemChooser = share("shareSystemChooser");
export const prepareMomentsNativeMaterialPack = share("prepareMaterialPack");

/**
 * Builds a new object from checked fields, so unknown ones never reach the caller. Throws when
 * route, result or `fallbackUsed` is unusable; by then the phone has already handled the request,
 * so this error doesn't prove that nothing was shared.
 */
function shareAnswer(answer: unknown): MomentsNativeShareAnswer {
  const { fallbackUsed, preparedMediaCount, errorCode, ...rest } = (answer ??
    {}) as Unchecked<MomentsNativeShareAnswer>;
  // Finding the value in the list, instead of casting it, also gives it the exact type.
  const route = SHARE_ROUTES.find((one) => one === rest.route);
  const result = SHARE_RESULTS.find((one) => one === rest.result);
  if (!route || !result || typeof fallbackUsed !== "boolean") {
    throw new Error("moments_native_share_result_invalid");
  }
  const checked: MomentsNativeShareAnswer = { route, result, fallbackUsed };
  if (isCount(preparedMediaCount)) checked.preparedMediaCount = preparedMediaCount;
  if (typeof errorCode === "string" && errorCode) checked.errorCode = errorCode;
  // A recoverable failure is logged but returned like any other result; the caller has to look at
  // `result`.
  if (result === "FAILED_RECOVERABLE") logFailure("moments share", errorCode ?? result);
  return checked;
}

/** Saves images to the photo album; the answer says for each whether it arrived there. */
export async function savePurchasedImages(
  request: MomentsNativeShareRequest,
): Promise<MomentsAlbumAnswer> {
  const save = native()?.savePurchasedImages;
  if (!save) throw new Error("图片保存暂不可用，请更新工作机应用");
  // The cast proves nothing: `isComplete` does the checking, and allows for null.
  const answer = (await save(request)) as MomentsAlbumAnswer;
  if (!isComplete(answer, request.mediaPaths.length)) {
    throw new Error("图片保存结果不完整，请核实相册后重试");
  }
  return answer;
}

/**
 * True when the items cover each path exactly once and the count agrees. For two paths, items 1
 * "SAVED" and 0 "FAILED" with a `savedCount` of 1 pass; index 0 twice fails because 1 is missing.
 */
function isComplete(answer: MomentsAlbumAnswer | null | undefined, count: number): boolean {
  const items = answer?.items;
  if (!Array.isArray(items) || items.length !== count) return false;
  // With as many items as paths, a repeated index must leave another one out, so looking for each
  // expected index also finds duplicates.
  const indexes = new Set(items.map((item) => item?.index));
  const allPaths = Array.from({ length: count }, (_, index) => indexes.has(index));
  const saved = items.filter((item) => item?.status === "SAVED").length;
  const failed = items.filter((item) => item?.status === "FAILED").length;
  // An item with any other status is in neither sum, which then falls short of `count`.
  return !allPaths.includes(false) && saved + failed === count && answer?.savedCount === saved;
}

export async function openMomentsWechatApp(): Promise<boolean> {
  try {
    // Waits inside the `try`, so a rejected call also ends as false.
    return (await native()?.openWechatApp?.()) === true;
  } catch {
    return false;
  }
}

/** Reports how a share ended once WeChat has returned control. Returns the unsubscribe function. */
export function subscribeMomentsShareCallback(
  listener: (event: MomentsShareCallback) => void,
): () => void {
  return onNativeEvent("MomentsShareModule", "MomentsShareCallback", (payload) => {
    const event = payload as Unchecked<MomentsShareCallback> | null | undefined;
    // Events without a usable id or with another result are dropped silently: the listener can't
    // match them to a share.
    if (typeof event?.clientEventId !== "string" || !CALLBACK_RESULTS.includes(event.result))
      return;
    listener(event as MomentsShareCallback);
  });
}
