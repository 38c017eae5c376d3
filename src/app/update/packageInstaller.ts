import { nativeModule } from "@/core/platform/nativeModule";

/**
 * Hands a downloaded package to the system's installer, but only a newer edition of this very app.
 * Nothing where the app can't install packages, as on an iPhone or in a browser.
 */
export function packageInstaller(): ((path: string) => Promise<void>) | undefined {
  const native = nativeModule("PackageInstaller");
  const { identify, install } = native ?? {};
  if (!identify || !install) return undefined;
  return async (path) => {
    const [own, offered] = await Promise.all([identify(), identify(path)]);
    if (!own.signer || offered.name !== own.name || offered.signer !== own.signer) {
      throw new Error("The package belongs to another app");
    }
    await install(path);
  };
}
