/** What the two halves of a platform file have in common. */

export interface DeviceInfo {
  os: "android" | "ios";
  /** Android API level; 0 on iOS. */
  apiLevel: number;
  appVersion: string;
  systemVersion: string;
  model: string;
}

export interface DeviceStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

export type AppStateName = "active" | "background" | "inactive";

export interface NetworkState {
  isConnected: boolean;
  /** Nothing while the phone hasn't found out yet. */
  isInternetReachable: boolean | null;
}
