import { deviceInfo } from "@/core/platform/device";
import { nativeModule } from "@/core/platform/nativeModule";
import { openSystemInstaller } from "@/core/platform/systemInstaller";

type Install = (path: string) => Promise<void>;

/** What installs the package of that address once it is downloaded; nothing where the app can't. */
export function packageInstaller(url: string): Install | undefined {
  // The system's installer takes another app's package too, so nobody may swap it on its way.
  const systemServes = deviceInfo().os === "android" && /^https:\/\//i.test(url);
  return checkingInstaller() ?? (systemServes ? openSystemInstaller : undefined);
}

/** The work phone's own module, where it has one: it passes on only an edition of this very app. */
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
