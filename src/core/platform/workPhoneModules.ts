/**
 * The work phone's own native modules as the app uses them. A phone may lack any of them, so
 * `nativeModule` can return undefined. A module that isn't listed here can't be reached.
 * `docs/native-modules.md` is their contract, with payloads, events and errors.
 */
export interface WorkPhoneModules {
  SNModule: { getSN(): Promise<string> };
  /** `replaceAccount` is a blocking call: it answers at once, true when the account was taken. */
  QuillonKeyboard: {
    replaceAccount(account: KeyboardAccount | null): boolean;
    setAccount(account: unknown): Promise<unknown>;
    clearAccount(): Promise<unknown>;
    openSettings(): Promise<unknown>;
    getStatus(): Promise<unknown>;
    prepareResources(): Promise<unknown>;
    getSettings(): Promise<unknown>;
    updateSettings(settings: unknown): Promise<unknown>;
    getExtensions(): Promise<unknown>;
    updateExtensions(extensions: unknown): Promise<unknown>;
  };
  ManagementAppLauncher: { open(): Promise<unknown> };
  /** Keeps encrypted log files and uploads them. */
  LogRecorder: {
    setup(config: object): void;
    setParams(config: object): void;
    log(type: number, text: string): void;
    flush(): void;
    /** The log files by name. */
    allFilesInfo(): Promise<Record<string, unknown>>;
    uploadLogFile(request: unknown): Promise<unknown>;
  };
  JxConfigManager: {
    setScreenStatus(status: unknown): void;
    startGetui(): void;
    identifierForVendor(): Promise<string>;
    syncUserInfoToNative(user: object): void;
  };
  /** Places a call at once. Calls back with whether it was placed and, if not, with the reason. */
  PhoneCallModule: {
    makeDirectCall(number: string, callback: CallAnswer): void;
    makeDirectCallWithSim(number: string, slotIndex: number, callback: CallAnswer): void;
  };
  /** Calls back with an error message, or null and the result; SIM cards come in slot order. */
  SimModule: {
    getSimInfo(callback: (error: string | null, cards?: unknown) => void): void;
    /** -1 when the phone asks before each call. */
    getDefaultDialSimSlotIndex(callback: (error: string | null, slot?: number) => void): void;
  };
  /** While it listens, each change raises the event "callStateChanged" with the state's name. */
  CallStateModule: { startListener(): void; stopListener(): void };
  /** Most calls end with a callback; the numbers are the share SDK's codes of its targets. */
  JxShareByUmengManager: {
    shareTextByUmeng(type: number, text: string, callback?: NativeCallback): void;
    shareNetImageByUmeng(
      type: number,
      url: string,
      description: string,
      callback?: NativeCallback,
    ): void;
    shareUrlLinkByUmeng(
      type: number,
      link: string,
      thumbnail: string,
      title: string,
      description: string,
      callback?: NativeCallback,
    ): void;
    shareLocalImageByUmeng(
      type: number,
      path: string,
      description: string,
      callback?: NativeCallback,
    ): void;
    shareBase64ImageByUmeng(
      type: number,
      image: string,
      description: string,
      callback?: NativeCallback,
    ): void;
    shareMiniProgram(program: object, callback: NativeCallback): void;
    shareImageURLs(images: object, callback: NativeCallback): void;
    shareboard(
      text: string,
      image: string,
      url: string,
      title: string,
      targets: number[],
      callback: NativeCallback,
    ): void;
    launchMiniProgram(program: object, callback: NativeCallback): void;
    isInstall(app: object, callback: NativeCallback): void;
    sharePdf(...args: [unknown, unknown, unknown]): void;
    initAfterAgreePrivacyAgreement(appKey: string, channel: string): void;
  };
  /** Turns a recording into AAC in an .m4a file, by default at the encoder's own bit rate. */
  AudioTranscoder: { toAac(from: string, to: string, bitsPerSecond?: number): Promise<unknown> };
  /** Identifies package files, and passes them to the system's installer. */
  PackageInstaller: {
    /** Of this app as it is installed. */
    identifyApp(): Promise<PackageIdentity>;
    /** Of a package file. */
    identify(path: string): Promise<PackageIdentity>;
    install(path: string): Promise<unknown>;
  };
  /** Each resolves when another app has taken the file; `title` is the app chooser's heading. */
  FileShareModule: {
    openFile(path: string, mimeType: string, title: string): Promise<unknown>;
    shareFile(path: string, mimeType: string, title: string): Promise<unknown>;
  };
  /**
   * Opens WeChat and searches it for a text. Answers true or "search_started", else
   * "wechat_opened" (without the search), "not_installed" or "unavailable".
   */
  WechatSearch: { open(text: string): Promise<unknown> };
  /**
   * The push service. It raises "registeClientId" with a new client id, and
   * "receiveRemoteNotification" with a record whose `type` says what has happened.
   */
  PushModule: { getClientId(): Promise<unknown> };
  /** Answers true once the phone's player has the local file. */
  MomentsVideoPreviewModule: { open(path: string, mimeType: string): Promise<unknown> };
  /** Hands a Moments material to WeChat; what it answers is checked in `core/share`. */
  MomentsShareModule: {
    getCapabilities(): Promise<unknown>;
    shareDirectTimeline(request: object): Promise<unknown>;
    shareOpenSdk(request: object): Promise<unknown>;
    shareSystemChooser(request: object): Promise<unknown>;
    prepareMaterialPack(request: object): Promise<unknown>;
    savePurchasedImages(request: object): Promise<unknown>;
    openWechatApp(): Promise<unknown>;
  };
}

export interface KeyboardAccount {
  sessionId: string;
  staffId: string;
  phoneSn: string;
  serverUrl: string;
}

export type CallAnswer = (placed: boolean, message?: string) => void;

interface PackageIdentity {
  name: string;
  /** Digest of the certificate that the package was signed with. */
  signer: string;
}

type NativeCallback = (...answer: unknown[]) => void;

export type ModuleName = keyof WorkPhoneModules;
