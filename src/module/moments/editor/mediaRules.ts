/*
 * Holds the checks a picture or video must pass and finds the first problem to report. One table
 * serves two uses: the editor asks for a message, an upload for an error code. A rule that lacks
 * the wording asked for is passed over, so the two can give different answers for the same file.
 */
import type { MomentsMediaKind } from "@/core/share/momentsEnums";
import type { MomentsCapabilitiesResponse } from "../contract";
import type { PickedMomentsMedia } from "./pickers";

interface MediaRule {
  isBroken(medium: PickedMomentsMedia, capabilities: MomentsCapabilitiesResponse): boolean;
  /** What the editor shows. A rule without a message doesn't stop a receiver's share. */
  message?: string;
  /** The error of an upload that breaks the rule. */
  code?: string;
}

/**
 * Written as a negation so that NaN counts as unknown too, like 0 and undefined.
 */
const isUnknown = (value: number | undefined) => !(value !== undefined && value > 0);
/**
 * A limit of 0 or less means no limit. A missing value counts as 0 and so never exceeds; the rules
 * for unknown values catch it.
 */
const exceeds = (value: number | undefined, limit: number) => limit > 0 && (value ?? 0) > limit;

/**
 * The order decides what is reported: unreadable values come before the limits that depend on
 * them.
 */
const MEDIA_RULES: Record<MomentsMediaKind, MediaRule[]> = {
  IMAGE: [
    {
      isBroken: ({ fileSize }) => isUnknown(fileSize),
      message: "无法读取图片大小，请重新选择",
      code: "moments_image_metadata_invalid",
    },
    {
      isBroken: ({ width, height }) => isUnknown(width) || isUnknown(height),
      message: "无法读取图片尺寸，请重新选择",
      code: "moments_image_metadata_invalid",
    },
    { isBroken: (_, { upload }) => !upload.image, code: "moments_image_upload_unavailable" },
    {
      isBroken: ({ mime }, { imageLimit }) => !imageLimit.allowedMimeTypes.includes(mime),
      message: "当前图片格式不支持",
    },
    {
      isBroken: ({ fileSize }, { imageLimit }) => exceeds(fileSize, imageLimit.maxFileSizeBytes),
      message: "图片文件超过当前大小限制",
      code: "moments_image_too_large",
    },
  ],
  VIDEO: [
    {
      isBroken: ({ fileSize }) => isUnknown(fileSize),
      message: "无法读取视频大小，请重新选择",
      code: "moments_video_metadata_invalid",
    },
    {
      isBroken: ({ durationMs }) => isUnknown(durationMs),
      message: "无法读取视频时长，请重新选择",
      code: "moments_video_metadata_invalid",
    },
    { isBroken: (_, { upload }) => !upload.video, code: "moments_video_upload_unavailable" },
    {
      isBroken: ({ mime }, { videoLimit }) => !videoLimit.allowedMimeTypes.includes(mime),
      message: "当前视频格式不支持",
    },
    {
      isBroken: ({ fileSize }, { videoLimit }) => exceeds(fileSize, videoLimit.maxFileSizeBytes),
      message: "视频文件超过当前大小限制",
      code: "moments_video_too_large",
    },
    {
      isBroken: ({ durationMs }, { videoLimit }) => exceeds(durationMs, videoLimit.maxDurationMs),
      message: "视频时长超过当前限制",
      code: "moments_video_too_long",
    },
  ],
};

/** The message, or the code, of the first broken rule that has one. */
export function firstMediaProblem(
  wording: "message" | "code",
  media: (PickedMomentsMedia & { kind: MomentsMediaKind })[],
  capabilities: MomentsCapabilitiesResponse,
): string | undefined {
  // Goes by medium first, then by rule. A picture that is too large and of a wrong format gives
  // the format's message, but the code "moments_image_too_large", as the format rule has no code.
  return media
    .flatMap((medium) => MEDIA_RULES[medium.kind].filter((it) => it.isBroken(medium, capabilities)))
    .find((broken) => broken[wording])?.[wording];
}
