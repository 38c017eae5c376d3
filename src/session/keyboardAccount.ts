import { logcat } from "@/core/log/logcat";
import { deviceInfo } from "@/core/platform/device";
import { nativeModule } from "@/core/platform/nativeModule";
import type { KeyboardAccount } from "@/core/platform/workPhoneModules";
import { envConfig } from "@/core/settings/config";
import type { CurrentUser } from "./user";

/**
 * The query keyboard asks the server on the employee's behalf and keeps an account of its own for
 * that. It gets one only for a valid Mivra login on one of our two servers; otherwise it has none.
 */
export function keyboardAccount(
  user: CurrentUser | null | undefined,
  phoneSn: unknown,
  serverUrl: unknown,
  isDemo = false,
): KeyboardAccount | null {
  if (isDemo || !user || !["V1", "LEGACY_MVR"].includes(user.contractMode ?? "")) return null;
  if (user.providerType !== "MVR" || user.businessSessionStatus === "INVALID") return null;
  const { sessionId } = user;
  if (typeof sessionId !== "string" || !sessionId.trim()) return null;
  if (typeof phoneSn !== "string" || !/^[\w-]{1,128}$/.test(phoneSn)) return null;
  const staffId = staffIdOf(user);
  if (!/^[1-9]\d{0,18}$/.test(staffId)) return null;
  const address = typeof serverUrl === "string" ? withOneSlash(serverUrl) : "";
  const allowed = [envConfig.releaseServerUrl, envConfig.testServerUrl].map(withOneSlash);
  return allowed.includes(address) ? { sessionId, staffId, phoneSn, serverUrl: address } : null;
}

function staffIdOf({ staffIdText, staffId }: CurrentUser): string {
  if (typeof staffIdText === "string") return staffIdText;
  return Number.isSafeInteger(staffId) ? String(staffId) : "";
}

const withOneSlash = (address: string) => `${address.replace(/\/+$/, "")}/`;

type Arguments = Parameters<typeof keyboardAccount>;

/** Hands the login over to the keyboard; throws if the keyboard refuses it. */
export function requireKeyboardAccount(...login: Arguments): void {
  if (deviceInfo().os !== "android") return;
  if (syncKeyboardAccount(...login) !== true) throw new Error("账号状态更新失败，请重试");
}

/**
 * Like `requireKeyboardAccount`, but for callers that carry on without the keyboard: returns
 * whether it took the login.
 */
export function syncKeyboardAccount(...login: Arguments): boolean {
  if (deviceInfo().os !== "android") return false;
  try {
    const keyboard = nativeModule("QuillonKeyboard");
    return keyboard?.replaceAccount?.(keyboardAccount(...login)) ?? false;
  } catch (error) {
    logcat("replaceAccount", error);
    return false;
  }
}
