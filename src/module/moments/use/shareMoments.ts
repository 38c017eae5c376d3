/*
 * Brings a material's files onto the phone, copies its text, lets `handOver` pick and run a route,
 * and then reports the outcome to the server. Fetching and copying can reject, so they come before
 * the hand-over. The same random event id goes into the native request and the report, which ties
 * the two together.
 */
import { logFailure } from "@/core/log/failure";
import { copyText } from "@/core/platform/clipboard";
import { deviceInfo } from "@/core/platform/device";
import { randomUUID } from "@/core/platform/random";
import { openUrl } from "@/core/platform/system";
import type { MomentsMaterialType } from "@/core/share/momentsEnums";
import { ensureMomentsLocalMedia } from "@/core/share/momentsMedia";
import { getMomentsNativeCapabilities, openMomentsWechatApp } from "@/core/share/momentsShare";
import { recordMomentsShareInvoked } from "../api";
import type { MomentsEditorMedia } from "../editor/MomentsEditorModel";
import { handOver, type MomentsShareResult } from "./shareRoutes";

export interface MomentsShareInput {
  materialId: string;
  deliveryId: string;
  content: string;
  materialType: MomentsMaterialType;
  media: Pick<MomentsEditorMedia, "path" | "localId" | "mime" | "fileSize">[];
  /** Cancels the share, as long as nothing has been handed over. */
  signal: AbortSignal;
}

/**
 * With `CANCELLED` or `FAILED_RECOVERABLE` nothing reached WeChat or the album as intended, so the
 * server hears nothing.
 */
const isReportable = ({ result }: MomentsShareResult) =>
  result === "HANDOFF_REQUESTED" ||
  result === "HANDOFF_CALLBACK_OK" ||
  result === "FALLBACK_PREPARED";

/**
 * Hands a receiver's copy of a material to WeChat Moments, and reports that to the server. Rejects
 * if a file can't be fetched or the text can't be copied; nothing has been handed over then.
 */
export async function shareMoments(input: MomentsShareInput): Promise<MomentsShareResult> {
  const { materialId, deliveryId, content, materialType, media, signal } = input;
  const clientEventId = randomUUID();
  const mediaPaths: string[] = [];
  for (const { path, localId, mime, fileSize } of media) {
    // One file after another, in the order of `media`, so that a path and its MIME type share an
    // index; the routes slice both lists alike.
    mediaPaths.push(await ensureMomentsLocalMedia(path, localId, mime, fileSize, signal));
  }
  // The last look at the signal: a later abort no longer stops the share. It also covers a
  // material without media.
  if (signal.aborted) throw new Error("moments_share_cancelled");
  await copyText(content);
  const mimeTypes = media.map(({ mime }) => mime);
  const phone = await getMomentsNativeCapabilities();
  const request = { clientEventId, materialType, content, mediaPaths, mimeTypes };
  const outcome = await handOver(request, phone);
  if (!isReportable(outcome)) return outcome;

  const { appVersion, systemVersion: androidVersion, model: deviceModel } = deviceInfo();
  // The share is already done, so a failed report is logged and the caller still gets the outcome.
  await recordMomentsShareInvoked({
    materialId,
    deliveryId,
    clientEventId,
    effectiveMaterialType: materialType,
    effectiveMediaCount: media.length,
    route: outcome.route,
    result: outcome.result,
    fallbackUsed: outcome.fallbackUsed,
    deviceContext: { appVersion, androidVersion, deviceModel, wechatVersion: phone.wechatVersion },
  }).catch((error) => logFailure("moments share report", error));
  return outcome;
}

/**
 * The URL is tried only if the native call answers false. Any answer but false, even undefined,
 * then counts as opened.
 */
export async function openWechatForMoments(): Promise<boolean> {
  if (await openMomentsWechatApp()) return true;
  return (await openUrl("weixin://").catch(() => false)) !== false;
}
