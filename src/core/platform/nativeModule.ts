import { NativeEventEmitter, NativeModules } from "react-native";
import { logcat } from "../log/logcat";
import type { ModuleName, WorkPhoneModules } from "./workPhoneModules";

const modules = new Map<ModuleName, unknown>();

/** The work phone's module of that name, or nothing when this phone lacks it or can't read it. */
export function nativeModule<N extends ModuleName>(
  name: N,
): Partial<WorkPhoneModules[N]> | undefined {
  if (!modules.has(name)) modules.set(name, findModule(name));
  return modules.get(name) as Partial<WorkPhoneModules[N]> | undefined;
}

function findModule(name: ModuleName): unknown {
  try {
    const module = NativeModules[name] ?? undefined;
    if (!module) console.warn(`This phone has no native module ${name}`);
    return module;
  } catch (error) {
    logcat(`The native module ${name} can't be read`, error);
    return undefined;
  }
}

/** Listens to an event of a native module. Returns the function that unsubscribes. */
export function onNativeEvent(
  module: ModuleName,
  event: string,
  listener: (payload: unknown) => void,
): () => void {
  const native = nativeModule(module);
  if (!native) return () => {};
  const subscription = new NativeEventEmitter(native as never).addListener(event, listener);
  return () => subscription.remove();
}
