// What the two halves of a platform file have in common.

import type { Ref } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import type { WebViewProps } from "react-native-webview";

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

export interface OpenStorage extends DeviceStorage {
  getAllKeys(): Promise<readonly string[]>;
}

export type AppStateName = "active" | "background" | "inactive";

/** Either is null while the phone hasn't found out yet. */
export interface NetworkState {
  isConnected: boolean | null;
  isInternetReachable: boolean | null;
}

/** The state of a recording being played: times in milliseconds, the length 0 until it is known. */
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
  right: number;
  bottom: number;
  left: number;
}

interface CrashReporterOptions {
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

interface FileInfo {
  /** Bytes. */
  size: number;
  /** Epoch milliseconds of the last change. */
  modified: number;
  isFolder: boolean;
}

/** Takes a file's content piece by piece. */
interface FileWriter {
  write(bytes: Uint8Array): void;
  close(): void;
}

/** The app's own files. Paths are plain, without "file://", and folders end without a "/". */
export interface Files {
  /** The system may clear it when the phone runs out of space. */
  cacheFolder(): string;
  documentFolder(): string;
  /** The address under which an image or a player shows the file. */
  toUri(path: string): string;
  toPath(uri: string): string;
  /** Nothing when there is no such file or folder. */
  info(path: string): Promise<FileInfo | undefined>;
  makeFolder(path: string): Promise<void>;
  /** The paths of what lies in a folder. */
  list(path: string): Promise<string[]>;
  /** Does nothing if the file is already gone. */
  remove(path: string): Promise<void>;
  /** Replaces a file of that name. */
  move(from: string, to: string): Promise<void>;
  /** Replaces a file of that name. */
  copy(from: string, to: string): Promise<void>;
  readText(path: string): Promise<string>;
  /** The first bytes, fewer when the file is shorter. */
  readStart(path: string, length: number): Promise<Uint8Array>;
  /** Creates the file, or empties an existing one. */
  openWriter(path: string): FileWriter;
  /** What an upload sends for the file, as a whole body or as a part of a form. */
  uploadBody(path: string, name: string, type: string): Promise<unknown>;
}

export type AndroidPermission =
  | "RECORD_AUDIO"
  | "READ_MEDIA_AUDIO"
  | "READ_EXTERNAL_STORAGE"
  | "WRITE_EXTERNAL_STORAGE"
  | "CAMERA"
  | "CALL_PHONE"
  | "READ_PHONE_STATE"
  | "READ_PHONE_NUMBERS"
  | "ACCESS_FINE_LOCATION"
  | "ACCESS_COARSE_LOCATION";

export type IosPermission = "microphone" | "camera" | "photoLibrary" | "locationWhenInUse";

export interface Position {
  longitude: number;
  latitude: number;
  /** GPS gives WGS-84. Chinese maps use GCJ-02, which is shifted by some hundred metres. */
  system: "GCJ-02" | "WGS-84";
}

export interface PickedImage {
  /** A URL ("file://…", "blob:…"), not a plain path. */
  path: string;
  width?: number;
  height?: number;
  /** Type and bytes of the file at `path`, which may be a recompressed copy of the photo. */
  mime?: string;
  size?: number;
  /** The photo's name in the album, with the extension of its type. */
  filename?: string;
}

export interface PickedVideo extends PickedImage {
  durationMs?: number;
}

/** Each returns [] when the user cancels. A `quality` below 1 recompresses; the default is 1. */
export interface ImagePicker {
  /** Fails with `PermissionRefused` when the camera isn't allowed. */
  takePhoto(quality?: number): Promise<PickedImage[]>;
  /** At most `limit` photos of the album; 0 for any number. */
  pickPhotos(limit: number, quality?: number): Promise<PickedImage[]>;
  takeVideo(): Promise<PickedVideo[]>;
  /** One video of the album. */
  pickVideo(): Promise<PickedVideo[]>;
}

/** What a mounted web page can be told to do. */
export interface WebPage {
  injectJavaScript(script: string): void;
  reload(): void;
  goBack(): void;
}

export type WebPageProps = Omit<WebViewProps, "ref"> & {
  ref?: Ref<WebPage>;
  source: { uri: string };
};

/** A page that only shows something. */
export interface StaticPageProps {
  html: string;
  style?: StyleProp<ViewStyle>;
  /** Android has ended the page's process: only a new page shows anything again. */
  onGone: () => void;
}

export interface PickedDocument {
  /** Address of a copy in the app's own folders. */
  uri: string;
  name: string;
}

export interface LocalNotification {
  /** Replaces a notification with the same id. */
  id: string;
  title: string;
  body: string;
  data: Record<string, string>;
  channelId: string;
}

/** The app's own notifications. Pushes come another way. */
export interface Notifications {
  /** Of high importance, with the default sound and vibration. */
  createChannel(id: string, name: string): Promise<void>;
  requestPermission(): Promise<void>;
  /** False also while the user hasn't decided. */
  areAllowed(): Promise<boolean>;
  isChannelBlocked(id: string): Promise<boolean>;
  /** Also shown with the app in the foreground. Stays until pressed, swiped away or cancelled. */
  show(notification: LocalNotification): Promise<void>;
  displayed(): Promise<{ id: string; data: unknown }[]>;
  cancel(id: string): Promise<void>;
  /** Called with the data of each pressed notification, with the app in the foreground or not. */
  onPress(listener: (data: unknown) => void): void;
  /** The data of the pressed notification that started the app, if any. */
  launchedBy(): Promise<unknown>;
}
