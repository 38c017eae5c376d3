// biome-ignore lint/correctness/useReactNativePlatformComponents: an iPhone never gets this far
import { PermissionsAndroid } from "react-native";
import { askInTurn } from "./askInTurn";
import type { AndroidPermission, IosPermission } from "./types";

/** Asks for all of them at once; the results come in the same order. */
export async function requestAndroidPermissions(names: AndroidPermission[]): Promise<string[]> {
  const permissions = names.map((name) => PermissionsAndroid.PERMISSIONS[name]);
  const held = await Promise.all(permissions.map((one) => PermissionsAndroid.check(one)));
  const ask = () => PermissionsAndroid.requestMultiple(permissions);
  // With everything already held there is no question to put to the user, so the request needn't
  // wait its turn. A single missing permission sends the whole list through askInTurn.
  const outcomes = await (held.every(Boolean) ? ask() : askInTurn(ask));
  // The outcomes are keyed by permission; mapping over the request restores its order.
  return permissions.map((permission) => outcomes[permission]);
}

/**
 * Each library is loaded only when its permission is asked for.
 */
const ios = {
  microphone: async () => (await import("expo-audio")).requestRecordingPermissionsAsync(),
  camera: async () => (await import("expo-image-picker")).requestCameraPermissionsAsync(),
  photoLibrary: async () =>
    (await import("expo-image-picker")).requestMediaLibraryPermissionsAsync(),
  locationWhenInUse: async () =>
    (await import("expo-location")).requestForegroundPermissionsAsync(),
};

export const requestIosPermission = async (name: IosPermission): Promise<string> =>
  (await ios[name]()).status;
