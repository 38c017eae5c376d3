import { deviceInfo } from "@/core/platform/device";
import { nativeModule } from "@/core/platform/nativeModule";
import { openSystemInstaller } from "@/core/platform/systemInstaller";

type Install = (path: string) => Promise<void>;

/** Returns what installs the package once it is downloaded; undefined where the app can't. */
export function packageInstaller(url: string): Install | undefined {
  // The system's installer accepts any app's package, so only https keeps it from being swapped.
  const systemServes = deviceInfo().os === "android" && /^https:\/\//i.test(url);
  return checkingInstaller() ?? (systemServes ? openSystemInstaller : undefined);
}

/** Uses the work phone's own module, if it has one, and installs only packages of this same app. */
function checkingInstaller(): Install | undefined {
  const { identifyApp, identify, install } = nativeModule("PackageInstaller") ?? {};
  if (!identifyApp || !identify || !install) return undefined;
  return async (path) => {
    const [own, offered] = await Promise.all([identifyApp(), identify(path)]);
    if (!own.signer || offered.name !== own.name || offered.signer !== own.signer) {
      throw new Error("The package belongs to another app");
    }
    await install(path);
  };
}
