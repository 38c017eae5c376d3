import { getCurrentPositionAsync } from "expo-location";
import type { Position } from "./types";

/** Fails when location is switched off: the phone doesn't offer to switch it on. */
export async function currentPosition(): Promise<Position> {
  const { coords } = await getCurrentPositionAsync({ mayShowUserSettingsDialog: false });
  return { longitude: coords.longitude, latitude: coords.latitude, system: "WGS-84" };
}
