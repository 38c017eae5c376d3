/**
 * The work phone's own native modules as the app uses them. A phone may lack any of them, so
 * `nativeModule` can answer nothing. A module that isn't listed here can't be reached.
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
}

export interface KeyboardAccount {
  sessionId: string;
  staffId: string;
  phoneSn: string;
  serverUrl: string;
}

export type ModuleName = keyof WorkPhoneModules;
