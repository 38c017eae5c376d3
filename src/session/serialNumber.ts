import { logcat } from "@/core/log/logcat";
import { nativeModule } from "@/core/platform/nativeModule";

/** The serial number that names this work phone to the server; nothing when it can't be read. */
export async function getSN(): Promise<string | undefined> {
  try {
    return await nativeModule("SNModule")?.getSN?.();
  } catch (error) {
    logcat("getSN", error);
    return undefined;
  }
}
