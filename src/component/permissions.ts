/*
 * Requests permissions from the system and reduces the outcomes to one boolean. The microphone,
 * media and camera requests share `request`, which chooses the Android or iOS call and alerts the
 * user when the result is false. The request for phone calls bypasses it, because its caller does
 * the talking.
 */
import { deviceInfo } from "@/core/platform/device";
import { requestAndroidPermissions, requestIosPermission } from "@/core/platform/permissions";
import { openSettings } from "@/core/platform/system";
import type { AndroidPermission, IosPermission } from "@/core/platform/types";
import { failureText } from "@/core/reading/failureText";
import { alert } from "./alert/AppAlert";

// Each of these requests permissions, and tells whether all of them were granted.

export const requestMicrophonePermission = (): Promise<boolean> =>
  request(["RECORD_AUDIO"], "microphone", "录音权限已被拒绝，请先开启麦克风权限");

/**
 * At level 32 this asks for READ_EXTERNAL_STORAGE, from 33 on for READ_MEDIA_AUDIO. On an iPhone
 * the list is built too, but `request` uses only "photoLibrary" there.
 */
export const requestMediaAudioPermission = (): Promise<boolean> =>
  request(
    [deviceInfo().apiLevel >= 33 ? "READ_MEDIA_AUDIO" : "READ_EXTERNAL_STORAGE"],
    "photoLibrary",
    "权限未授予，请先开启读取媒体权限",
  );

export const requestCameraPermission = (): Promise<boolean> =>
  request(["CAMERA", "RECORD_AUDIO"], "camera", "权限未授予，请先开启相机和音频权限");

/**
 * A refusal and a thrown error both end in an alert and false, so callers need no catch for a
 * failed request.
 */
async function request(
  android: AndroidPermission[],
  ios: IosPermission,
  refusal: string,
): Promise<boolean> {
  try {
    // The single iOS outcome is wrapped in an array so that one check serves both systems.
    const outcomes =
      deviceInfo().os === "android"
        ? await requestAndroidPermissions(android)
        : [await requestIosPermission(ios)];
    if (outcomes.every(isGranted)) return true;
    alert("提示", refusal);
  } catch (error) {
    alert("提示", failureText(error, refusal));
  }
  return false;
}

/**
 * Any other outcome, such as "never_ask_again", counts as a refusal.
 */
const isGranted = (outcome: string) => outcome === "granted";

/** Shows no message: the caller says what is missing. An iPhone has no such permission. */
export async function requestCallPhonePermission(): Promise<boolean> {
  if (deviceInfo().os !== "android") return false;
  try {
    const outcomes = await requestAndroidPermissions(getCallPhoneRequiredPermissions());
    return outcomes.every(isGranted);
  } catch {
    return false;
  }
}

/**
 * Level 28 gives two permissions, level 29 adds READ_PHONE_NUMBERS as the third.
 */
export function getCallPhoneRequiredPermissions(): AndroidPermission[] {
  const permissions: AndroidPermission[] = ["CALL_PHONE", "READ_PHONE_STATE"];
  return deviceInfo().apiLevel >= 29 ? [...permissions, "READ_PHONE_NUMBERS"] : permissions;
}

/** Offers to open this app's page in the system settings. */
export function showSettingPermissionAlert(texts: { title?: string; message?: string } = {}): void {
  alert(texts.title || "权限不足", texts.message || "权限未授予，请先开启相关权限", [
    { text: "取消" },
    { text: "前往开启", onPress: openSettings },
  ]);
}
