/*
 * Gathers the phone's facts from Expo and React Native; a missing name or version becomes an empty
 * string, and apiLevel is 0 on iOS.
 */
import * as Application from "expo-application";
import * as Device from "expo-device";
import { Platform } from "react-native";
import type { DeviceInfo } from "./types";

export function deviceInfo(): DeviceInfo {
  return {
    os: Platform.OS === "ios" ? "ios" : "android",
    apiLevel: Platform.OS === "android" ? Platform.Version : 0,
    appVersion: Application.nativeApplicationVersion ?? "",
    systemVersion: Device.osVersion ?? "",
    model: Device.modelName ?? "",
  };
}
