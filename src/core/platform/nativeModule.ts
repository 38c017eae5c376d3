import { NativeEventEmitter, NativeModules } from "react-native";
import type { ModuleName, WorkPhoneModules } from "./workPhoneModules";

/** The work phone's module of that name, or nothing when this phone lacks it. */
export function nativeModule<N extends ModuleName>(
  name: N,
): Partial<WorkPhoneModules[N]> | undefined {
  return NativeModules[name] ?? undefined;
}

/** Listens to an event of a native module. Returns the function that unsubscribes. */
export function onNativeEvent(
  module: ModuleName,
  event: string,
  listener: (payload: unknown) => void,
): () => void {
  const native = NativeModules[module];
  if (!native) return () => {};
  const subscription = new NativeEventEmitter(native).addListener(event, listener);
  return () => subscription.remove();
}
