import { nativeModule } from "../platform/nativeModule";

const native = () => nativeModule("JxConfigManager");

/** The phone's own configuration module. */
export const JxConfigManager = {
  setScreenStatus: (status: unknown): void => void native()?.setScreenStatus?.(status),
  /** Starts the push service of the native side. */
  startGetui: (): void => void native()?.startGetui?.(),
  identifierForVendor: async (): Promise<string | undefined> => native()?.identifierForVendor?.(),
  syncUserInfoToNative: (user: object = {}): void => void native()?.syncUserInfoToNative?.(user),
};
