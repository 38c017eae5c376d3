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

/** What a running recording tells: times in milliseconds, the length 0 while it isn't known. */
export interface AudioReport {
  position: number;
  length: number;
  ended: boolean;
  failed: boolean;
}

export interface RunningAudio {
  pause(): void;
  resume(): void;
  /** Ends it for good; it reports nothing more. */
  stop(): void;
}

/** What the phone covers at the edges: status bar and notch, navigation bar or gesture bar. */
export interface ScreenInsets {
  top: number;
  bottom: number;
}

export interface CrashReporterOptions {
  /** The service's address with the app's public key. */
  url: string;
  environment: string;
  tracesSampleRate: number;
  maxBreadcrumbs: number;
  /** Take the secrets out of whatever the reporter collects by itself. */
  redactText(text: string): string;
  redactValue(value: unknown): unknown;
}

export interface CrashEvent {
  tags?: Record<string, string>;
  /** Reports with the same fingerprint are one issue. */
  fingerprint?: string[];
}

export interface CrashReporter {
  start(options: CrashReporterOptions): void;
  report(error: unknown, event: CrashEvent): void;
  addBreadcrumb(crumb: { category: string; message: string; level: "info" }): void;
}
