/*
 * Gets the device facts from the simulated phone, synchronously, without a promise.
 */
import type { DeviceInfo } from "./types";
import { workPhone } from "./workPhone.web";

export function deviceInfo(): DeviceInfo {
  return workPhone.call("Device", "info", []) as DeviceInfo;
}
