/*
 * Passes calls on to the native query keyboard. Each exported function names one method of the
 * module and goes through `callKeyboard`, which looks the module up anew on each call and fails if
 * there is none.
 */
import { deviceInfo } from "@/core/platform/device";
import { nativeModule } from "@/core/platform/nativeModule";
import type { WorkPhoneModules } from "@/core/platform/workPhoneModules";

type Keyboard = WorkPhoneModules["QuillonKeyboard"];

/** Calls the query keyboard, which exists only on Android work phones that come with it. */
async function callKeyboard<M extends keyof Keyboard>(method: M, ...args: Parameters<Keyboard[M]>) {
  // Other systems aren't even asked for the module; they end in the same error as an Android phone
  // without it.
  const keyboard = deviceInfo().os === "android" ? nativeModule("QuillonKeyboard") : undefined;
  // The function is async, so callers get this as a rejected promise and never as a direct throw.
  if (!keyboard) throw new Error("QUILLON_ANDROID_HOST_REQUIRED");
  // The cast lets one generic call fit every method. It also makes the result `unknown`, so
  // callers have to check an answer before they use it.
  const operation = keyboard[method] as (...args: Parameters<Keyboard[M]>) => unknown;
  return operation(...args);
}

export const openKeyboardSettings = () => callKeyboard("openSettings");
export const getKeyboardStatus = () => callKeyboard("getStatus");
export const prepareKeyboardResources = () => callKeyboard("prepareResources");
export const getKeyboardSettings = () => callKeyboard("getSettings");
export const updateKeyboardSettings = (settings: unknown) =>
  callKeyboard("updateSettings", settings);
export const getKeyboardExtensions = () => callKeyboard("getExtensions");
export const updateKeyboardExtensions = (extensions: unknown) =>
  callKeyboard("updateExtensions", extensions);
export const replaceKeyboardAccount = (account: Parameters<Keyboard["replaceAccount"]>[0]) =>
  callKeyboard("replaceAccount", account);
export const setKeyboardAccount = (account: unknown) => callKeyboard("setAccount", account);
export const clearKeyboardAccount = () => callKeyboard("clearAccount");
