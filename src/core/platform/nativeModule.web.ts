/*
 * Looks up modules and events on the simulated phone in place of React Native's bridge.
 */
import { workPhone } from "./workPhone.web";
import type { ModuleName, WorkPhoneModules } from "./workPhoneModules";

export function nativeModule<N extends ModuleName>(
  name: N,
): Partial<WorkPhoneModules[N]> | undefined {
  return workPhone.module(name) as Partial<WorkPhoneModules[N]> | undefined;
}

export function onNativeEvent(
  _module: ModuleName,
  event: string,
  listener: (payload: unknown) => void,
): () => void {
  // The event name alone picks the listeners; the module plays no part.
  return workPhone.on(event, listener);
}
